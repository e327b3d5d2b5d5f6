// Changes of pace: the cue tells how long the wait is.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"

=== NoMusic ===
~ setDialogueType("Active")
Zir: The Minister speaks faster and faster.
Farmer: Same gate. More wind.
-> END

=== OnMusic ===
Zir: First the slow one. Press two beats after the cue.
-> END

=== Nurse ===
Zir: She says "get" and "set". You are "go".
-> END

=== FirstHitPerfect ===
Farmer_happy: Bang. Just like that.
-> END

=== FirstMiss ===
Farmer_barely: You caught my thumb in it.
Zir: As long from "set" to "go" as from "get" to "set".
-> END

=== FirstMissAfterMissCompletely ===
Zir: Nearly! Say it with her: get, set, press.
-> END

=== FirstMissCompletely ===
Farmer: It swung shut on its own.
Zir: The clap is yours. Listen for "get", "set".
-> END

=== Phase1_1Hit ===
Zir_happy: There it is!
-> END

=== Phase1_2Hit ===
Farmer: And shut.
-> END

=== Phase1_3Hit ===
Farmer: And shut.
-> END

=== Phase1_4Hit ===
Farmer_barely: Who keeps opening it?
-> END

=== Phase1_5Hit ===
Zir: One more!
-> END

=== Interlude1 ===
Zir: Now it changes. "Get, set" is the new speed.
Farmer: Hold on to your hat.
-> END

=== Interlude2 ===
Farmer: That hinge has had a day.
Zir_happy: You kept up! He is waiting to begin.
-> END

=== Interlude2NoMisses ===
Farmer_happy: Not one bang out of place.
Zir_happy: He is waiting to begin. He never stops.
-> END
