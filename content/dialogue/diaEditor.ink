// The alarm clock shows how to make a level. The editor lights up one place after each scene, and goes on when it is clicked.

VAR type = "Active"

// Then: the tab with the note.
=== Scene0 ===
Zuda_happy: You're on this side now! Mind the wires.
Zuda: A level is a patient with a song stuck in it.
Zuda: So we need the song. It lives under the note.
Zuda: Down there on the left. Press the note.
-> END

// Then: the timeline.
=== Scene1 ===
Zuda_happy: There it is. The long strip beside it is time.
Zuda: One box, one beat. I count them for a living.
Zuda: Press the box where something should happen.
-> END

=== Scene2 ===
Zuda_prehit: Something is going to happen!
Zuda: Up on the left it wants to know what.
Zuda: Then press the green button and listen.
Zuda: Wrong box? Ctrl and Z. I wish mornings had that.
Zuda_happy: Press my face under the picture, and I press along.
-> END
