// What the story says between the levels: at doors, in the lift, on the top floor.

=== OpeningCredsIntro ===
Vuzuz: He breathed in on Sunday. Stand to one side.
Samurai_prehit: Soon.
Zir: I've moved the cups.
-> END

=== Janitor_Default ===
Janitor: I've just done that floor.
Janitor: You're all right. You've no shoes.
-> END

// He wears a bucket, so as to be kept on.
=== Janitor_Robot ===
ZodiriJanitorReal: Beep. Keep your voice down.
-> END

=== vuzuzChair_Normal ===
Her chair. It's still warm.
-> END

=== vuzuzChair_Hard ===
Her chair. There's a long needle down the side.
-> END

// Visitors who only pass through a ward.
=== LostCat ===
It has seen the posters. It likes the picture.
-> END

=== Hen ===
She's on her rounds.
-> END

=== Balloon ===
A heart. Somebody has let go of it.
-> END

=== Level_InsomniacHard_New ===
SamuraiBoss_missed: [shout]WHO TOOK THE LIGHT!
SamuraiBossAlt: I did. I'm holding the fuse. Is that all right?
SamuraiBossAlt: I'm his dream. I've been in the corridor for forty nights.
SamuraiBoss_barely: The wall's still counting. It counts when the Hand does.
-> END

=== Act5_Start ===
Zir: Doctor, there's a darn in the Long Bed. It's your-
Vuzuz: Has anybody done the stairs?
Zir: Which stairs?
Vuzuz: To the gym. There is a man up there who wants dusting.
Zir: A man?
Vuzuz: He began to throw a ball in March. Take a cloth.
-> END

=== Act5_Blockade ===
Barista: Stairs are taken. I'm sitting on them.
Barista: The kid's light has been on for three nights. Him first.
Zir: Zadi's?
Barista: Get an A on Untitled 412 by day. Then do his night shift.
Barista_barely: Take him this. I made it by mistake.
-> END

=== Act6_Start ===
MrRizodovoz: Lower floor. Records, echoes.
MrRizodovoz_barely: Somebody down there has a lovely cough.
-> END

=== Act6_VododiDuet_Appears ===
Zir: Is anybody behind R to V?
Girl_missed: NO!
Boy: No.
Zir: There's one scarf coming out at both ends.
Girl_happy: We're ill! Cough! Cough!
-> END

=== Level_Blurred_New ===
Zir_happy: Not one bell all day! Everybody's fine!
MrRizodovoz: You're two centimetres to the left of yourself, sir.
Zir_barely: That's where I stand when I'm fine.
-> END

=== BitternessRecordsRoomWarning ===
Mark: The next page is empty. It's still happening.
Mark: "Upstairs," he said, and pointed. "In the café."
-> END

=== Level_Bitterness_New ===
Zir: There's a sign on the café. "All well, go away."
~ hidePanel(1.2)
~ playSound("sndTray", 1)
Barista: That was meant to fall.
HoodieBoy_barely: We're fine, it's only the rest of the.
Zir: He taps two, she taps three. It goes "nice cup of tea".
-> END

// It may be heard more than once.
=== Level_Montage_New ===
MrRizodovoz: There was a plaster on this button.
MrRizodovoz_barely: Top floor. You.
-> END

// Three things lie on the top floor. Somebody in a sheet has a word on each.
=== VoidItem1 ===
A metronome. It has stopped at six.
-> END

=== VoidItem1_Dialogue ===
"It's slow," says the sheet. "By thirty-eight years."
-> END

=== VoidItem2 ===
A photograph. A young doctor, and a patient.
There's a thumb over the patient's face.
-> END

=== VoidItem2_Dialogue ===
"That's your thumb," says the sheet. "I've compared them."
-> END

=== VoidItem3 ===
Her bag. It's wool all the way down.
-> END

=== VoidItem3_Dialogue ===
"And this," says the sheet, "is chapter nineteen."
~ liftSheet()
SamuraiGirl_happy: It's me. I've been reading to you since the cellar.
SamuraiGirl: You never said if you liked it.
SamuraiGirl: Your bed's over there. This is the end with the pillow.
-> END
