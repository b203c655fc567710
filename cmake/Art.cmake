# The drawings and sounds of Data/, rendered into what the game loads.
