// Silent boxes: two beats make no sound, and the seventh comes as late as before.

EXTERNAL setDialogueType(kind)
EXTERNAL runLevelMethod(methodName)

VAR type = "Passive"

=== Tutorial0 ===
~ setDialogueType("Active")
Farmer: Is it lunch?
Zir: Nearly. May I borrow your bed again?
Zir: The boy upstairs loses two beats a bar.
-> END

=== Tutorial1 ===
Zir: First, all of them. Press on the seventh.
-> END

=== Tutorial1Nurse ===
Zir: Nurse Qoru counts. You can't stop her.
-> END

=== Tutorial1Perfect ===
Farmer_happy: Still works.
-> END

=== Tutorial1Miss ===
Farmer_barely: That's the neighbour's field.
Zir: Count to six. Press as you say "seven".
-> END

=== Tutorial1NoInput ===
Zir: The next seven is yours.
-> END

// From here on the fifth and the sixth beat are silent.
=== Tutorial2 ===
~ runLevelMethod("ShowRowX")
Zir_prehit: Now five and six go missing.
Farmer: Moles. They're still down there.
-> END

// Whoever missed a beat in the bar before hasn't heard of the moles yet.
=== Tutorial4 ===
{ not Tutorial2: -> Tutorial2 }
Zir: Keep counting where it's quiet.
-> END

=== Tutorial5 ===
Farmer_happy: Two gone, and I didn't feel a thing.
Zir_happy: That's him, exactly! Up you go.
-> END
