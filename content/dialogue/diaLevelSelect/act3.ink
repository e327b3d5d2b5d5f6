// The garden end of the long ward.

=== Level_Garden_Passed ===
MrRizodovoz_happy: So we both stayed.
MrsRizodovoz: You were standing on my foot.
Zir: You're sitting on the dotted line.
MrsRizodovoz_happy: It's our hedge. You'll have the end with the sun.
-> END

=== Janitor_Garden ===
Janitor: Leaves. Fifty years of them, in two minutes.
Janitor: I've bagged them by decade.
-> END

=== Level_Lounge_Passed ===
{vuzuzIsAway:
  Zir: Who is out of bed?
  MrsRizodovoz: You'll have pistachio.
  Zir_barely: With a lid on.
- else:
  Vuzuz: Who is out of bed?
  MrsRizodovoz: You'll have pistachio, Doctor.
  Vuzuz_barely: With a lid on.
}
-> END

=== Janitor_Lounge ===
Janitor: Drips. From the freezer to every pillow.
Janitor: Followed one home. It was lemon.
-> END

=== Level_Classy_New ===
FarmerAlternate: We only went in out of the rain.
Zir: How long has she been up there?
FarmerAlternate: Since before lunch.
Zir: There hasn't been lunch.
FarmerAlternate_barely: A good while, then.
-> END

=== Level_Classy_Passed ===
FarmerAlternate_happy: Six eggs, and somebody.
Zir: What will you call it?
FarmerAlternate: She's calling it "Untitled".
SamuraiGirl: I've compared them. The Hand, and the f-
FarmerAlternate: Mind the egg.
-> END

=== Janitor_Classy ===
Janitor: Eggshell, in seven gold frames.
Janitor: People were nodding at it. I left it.
-> END

=== Level_ClassyH_Passed ===
FarmerAlternate: She's not been out. Ask any of the six pictures.
Zir: There were seven.
FarmerAlternate: Ask them about that as well, then.
-> END

=== Janitor_ClassyH ===
Janitor: One feather, on a very high hook.
Janitor: No ladder marks. That's a professional.
-> END

=== Level_DistantDuet_New ===
MrRizodovoz: Doors not opening.
MrsRizodovoz: You'll stay where you are! I'm going to sing!
MrRizodovoz_barely: Yes, dear. I'd thought of staying.
-> END

=== Level_DistantDuet_Passed ===
MrRizodovoz_happy: Third floor. Thank you.
MrRizodovoz: I took a young doctor up one night. To the top floor.
Zir: There is no top floor.
MrRizodovoz_barely: Doors closing.
-> END

=== Janitor_DistantDuet ===
Janitor: Something in a sheet took the stairs, with its book.
Janitor: Sensible. The lift was singing.
-> END

=== Level_DistantDuetH_Passed ===
MrsRizodovoz_happy: You'll press them all again.
MrRizodovoz: All floors. Same floors.
-> END

=== Janitor_DistantDuetH ===
Janitor: Heel marks. On the ceiling of the lift.
Janitor: Hers. His are lower down.
-> END

=== Level_Diduza_New ===
Politician_happy: At three o'clock I cut! There will be cake!
MrsRizodovoz: You'll go round. We're lying here.
MrRizodovoz: Ground floor. Very much so.
Politician: Then I shall cut between the two of you.
Vuzuz_missed: I sent those scissors back.
-> END

=== Level_Diduza_Passed ===
Politician: I shall open something else. Has anybody a jar?
Zir_barely: The cellar's longer again. That was a new tape.
Zir: It's ten to twelve, Doctor. Nearly tomorrow.
Vuzuz_barely: Then I have ten minutes.
Vuzuz: I am going to the machine past the train. For soup.
~ moveVuzuzToVendingMachine()
-> END

=== Janitor_Diduza ===
Janitor: Scissors, one pair, under the Doctor's cushion.
Janitor: I never saw them.
-> END
