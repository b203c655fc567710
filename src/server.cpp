// The game's server as a program that several games share.
#include "online/server/Server.h"

#include <malloc.h>
#include <signal.h>
#include <sys/resource.h>

#include <cstdio>
#include <span>

#include "engine/base/Log.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"

namespace {

// Nothing ties this text to the code: a new option or default has to be changed here as well as in
// ReadOption and ReadOptions.
constexpr const char* kUsage = R"(Usage: server --data FOLDER [options]
  --data FOLDER       where the server keeps what it is told; files in FOLDER/Content are handed out too
  --port N            8080 unless given; 0 takes any that is free
  --listen ADDRESS    127.0.0.1 unless given; 0.0.0.0 lets other machines in
  --certificate FILE  with --key FILE, both in PEM: speak TLS
  --content FOLDER    hand out this in place of the game's own content; may be given several times
  --accounts test     offer the make-believe social, games and Apple accounts. They have no passwords: everybody
                      who reaches the server can take their games. Without it, players sign in anonymously.
                      Outside a release it also lets the events editor upload
A game uses it when its setting SERVER_HOST is the address that is printed.
)";

std::string ReadFile(const std::string& path) {
  std::string text = engine::Files::ReadText(path).value_or("");
  // An empty file is refused like a missing one, since ReadOptions takes an empty certificate or
  // key to mean that none was given. As a runtime_error it makes main return 1, without printing
  // the usage.
  if (text.empty()) throw std::runtime_error("Cannot read " + path);
  return text;
}

// Takes one option with its value. Given again, an option replaces what it set before, except
// --content, which adds another folder.
void ReadOption(const std::string& name, const std::string& value, online::ServerOptions& options) {
  if (name == "--data") {
    options.folder = value;
  } else if (name == "--port") {
    std::optional<int> port = engine::ParseInt(value);
    if (!port) throw std::invalid_argument("--port needs a number");
    options.http.port = *port;
  } else if (name == "--listen") {
    options.http.address = value;
  } else if (name == "--certificate") {
    options.http.certificate = ReadFile(value);
  } else if (name == "--key") {
    options.http.privateKey = ReadFile(value);
  } else if (name == "--content") {
    options.content.push_back(value);
  } else if (name == "--accounts") {
    if (value != "test") throw std::invalid_argument("--accounts knows only \"test\"");
    options.services = online::AllServicesWithTestAccounts();
  } else {
    throw std::invalid_argument("There is no option " + name);
  }
}

online::ServerOptions ReadOptions(std::span<char*> words) {
  online::ServerOptions options{.http = {.port = 8080}};
  // Reads the words in pairs: "--data games --port 9000" makes two calls. A single word left at
  // the end is an option without its value.
  for (; words.size() >= 2; words = words.subspan(2)) ReadOption(words[0], words[1], options);
  if (!words.empty()) throw std::invalid_argument(std::string(words[0]) + " needs a value");
  if (options.folder.empty()) throw std::invalid_argument("--data is missing");
  // True if just one of the two was given. It is checked after the loop because options may come
  // in any order.
  if (options.http.certificate.empty() != options.http.privateKey.empty())
    throw std::invalid_argument("--certificate and --key go together");
  return options;
}

void Serve(online::ServerOptions options) {
  // Before there are other threads, so that only this one is told.
  sigset_t endings;
  sigemptyset(&endings);
  sigaddset(&endings, SIGINT);
  sigaddset(&endings, SIGTERM);
  // Threads started later inherit this mask, so neither signal ends the program by itself. It
  // stays pending until sigwait below takes it.
  pthread_sigmask(SIG_BLOCK, &endings, nullptr);

  // Each line needs a file. Programs begin with some 1,000, for the sake of old ones.
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  // A program may raise its own limit as far as the hard one without special rights. If that
  // fails, the server runs on with the old limit.
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);

  // Or the room for many large answers at a time would stay with the program.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);

  online::Server server(std::move(options));
  server.Prepare();
  std::printf("Listening on %s\n", server.Address().c_str());
  // Output to a pipe or file is held in a buffer, so without this a program that started the
  // server wouldn't see the address while it runs.
  std::fflush(stdout);
  int ending = 0;
  // The main thread rests here until SIGINT or SIGTERM. Then the function returns and the server
  // is destroyed in the normal way, which a signal's default action would skip.
  sigwait(&endings, &ending);
}

}  // namespace

// Returns 0 after --help or an ending by signal, 2 with the usage for wrong arguments, and 1 for
// other errors. The handler for invalid_argument has to stand first, as the one for std::exception
// would catch it too.
int main(int count, char** words) try {
  // Works only as the sole word. Next to others, --help is read as an option and refused.
  if (count == 2 && std::string_view(words[1]) == "--help") {
    std::fputs(kUsage, stdout);
    return 0;
  }
  Serve(ReadOptions({words + 1, words + count}));
  return 0;
} catch (const std::invalid_argument& error) {
  engine::Log::Error(error.what());
  std::fputs(kUsage, stderr);
  return 2;
} catch (const std::exception& error) {
  engine::Log::Error(error.what());
  return 1;
}
