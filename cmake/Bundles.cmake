# The bundles, one a line: the folder of Data/Bundles, the density of its drawings, the file in the build folder.
art_bundle(bgtextures-v2 sd Content/Production/bgtextures-v2.Android.sd)
art_bundle(musicbundle sd Content/Production/musicbundle.Android.sd)
