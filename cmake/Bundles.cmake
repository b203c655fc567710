# The bundles, one a line: the folder of Data/Bundles, the density of its drawings, the file in the build folder.
art_atlas_pair(HarvestSale hd Content/Production/HarvestSale)
art_bundle(bgtextures-v2 sd Content/Production/bgtextures-v2.Android.sd)
art_bundle(cdn-collection-object-prefab-models hd Content/Production/cdn-collection-object-prefab-models.Android)
art_bundle(cdn-collection-parallax-ice hd Content/Production/cdn-collection-parallax-ice.Android)
art_bundle(cdn-decoration-thumbnails hd Content/Production/cdn-decoration-thumbnails.Android)
art_bundle(cdn-minimaps hd Content/Production/cdn-minimaps.Android)
art_bundle(musicbundle sd Content/Production/musicbundle.Android.sd)
