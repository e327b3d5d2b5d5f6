// Records, the top floor, and home.

=== Level_VododiDuet_Passed ===
Girl_happy: He pressed my seven! It counted!
Boy_happy: It tickled.
Zir: Patients can press? I've been doing this with one Hand.
Girl: And the scarf's got an end! Feel it! It just STOPS!
-> END

=== Janitor_VododiDuet ===
Janitor: End of a scarf. So it can be done.
Janitor: I know a blanket that could do with one.
-> END

=== Level_RivarRave_New ===
Rivar: Did you know that every tune in the house is on file?
Zir: Those are X-rays.
Rivar_happy: Shall we play a rib?
-> END

=== Level_RivarRave_Passed ===
Rivar: Did that case have a front?
Mark: "Crash," went the case. Lower. "Crash."
Zir: There's a book in it. It's as thick as a bed.
Rivar: And why is only that one locked up?
-> END

=== Janitor_RivarRave ===
Janitor: Glass. Top C, by the pieces.
Janitor: B flat leaves bigger ones.
-> END

=== Level_PaigesReckoning_New ===
BookEye: Put me back.
Mark: "Put me back," it said, gruffly.
BookEye_barely: I wasn't gruff.
Mark: "I wasn't," it said. Smaller.
-> END

=== Level_PaigesReckoning_Passed ===
Zir_barely: Every metre we took off went onto the Hand's own bed.
SamuraiGirl: I did say.
Zir: When?
SamuraiGirl: Since March.
-> END

=== Janitor_PaigesReckoning ===
Janitor: One blot. Thirty-eight years old.
Janitor: It's the only thing in here I never wiped.
-> END

=== Level_Blurred_Passed ===
Zir_happy: Listen to that! Coughing, in every bed!
Samurai: Ow.
Zir_barely: Only the café hasn't rung. Let's go up and knock.
-> END

=== Janitor_Blurred ===
Janitor: Handkerchiefs, in every flower pot.
Janitor: The flowers said they were fine too.
-> END

=== Level_Montage_Passed ===
MrRizodovoz: Same floor again. They're all coming up.
-> END

=== Janitor_Montage ===
Janitor: One press. Perfect. Wouldn't stick.
Janitor: I've tried glue.
-> END

=== Level_Montage2_Passed ===
Zir_happy: It counted! Did you hear it count?
Rivar: Shall we see where you end?
-> END

=== Janitor_Montage2 ===
Janitor: Bed's gone from the cellar. Knitting's still up.
Janitor: I keep my keys on it.
-> END

=== Level_HelpingHands_Passed ===
Rodney_happy: It's open! Doctor's already in!
Politician: I cut the ribbon. It was knitted.
-> END

=== Level_ArtExercise_Passed ===
Viz_happy: Every one of you is painted wrong. Full marks.
Samurai: Mauve.
-> END
