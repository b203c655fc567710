// No test cuts the power, so none waits until what it writes has reached the disk: several together spent more time on
// that than on playing. Takes the place of the C library's functions, for the database too.

extern "C" int fsync(int) {
  return 0;
}

extern "C" int fdatasync(int) {
  return 0;
}
