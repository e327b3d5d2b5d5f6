// The cutscenes. Each is a level of its own, whose chart shows the picture and runs the knot of its name. What happens between two lines is an
// event of that chart with a tag: runEvent calls it, behind a hidePanel that keeps it from coming a line too early.

EXTERNAL setDialogueType(kind)
EXTERNAL wait(seconds)
EXTERNAL hidePanel(seconds)
EXTERNAL runEvent(tag)
EXTERNAL doIntimateCutsceneEvent1()
EXTERNAL endCutscene()

VAR type = "Active"

// The game says how the book ended.
VAR vuzuzStays = false

// Night in the long ward. The bed is a shelf here. Last of all, his hair slips off its lines.
=== Intimate_passed ===
Zir: Lights out. Hand, come and see something.
~ runEvent("wall")
Zir: Here's where the Long Bed goes into the wall.
~ runEvent("shelf")
Boy: That's my shelf.
Zir: It's everybody's. It's the only one that's warm.
~ runEvent("wide")
~ hidePanel(1.2)
Zir_happy: You can pat it.
~ hidePanel(1.6)
~ runEvent("pat")
Zir_barely: It's turned over.
~ hidePanel(5.2)
~ doIntimateCutsceneEvent1()
Zir_missed: Nobody move. It's all two centimetres to the left.
~ runEvent("hair")
Boy_barely: Your hair.
Zir_missed: Is it bad?
Boy: It's there.
~ runEvent("next")
SamuraiBoss_missed: [shout]SIX WHAT?
~ runEvent("sorry")
SamuraiBoss_barely: Sorry.
-> leave

// The Minister draws a cloth from a dotted line across the blanket.
=== act3_cutsceneA ===
Politician: Fellow patients! Something lies between us and the garden.
Zir: That's the Long Bed.
Politician: Going round it takes eleven seconds. I sent a man.
Politician_happy: I therefore give you the Short Cut!
~ hidePanel(1.6)
~ runEvent("unveil")
Zir: It's a dotted line.
Politician: Today it is a dotted line.
~ hidePanel(0.8)
~ runEvent("doctor")
Vuzuz: No.
Politician_barely: May one ask why, Doctor?
Vuzuz_barely: Drains.
Zir: There are drains in the blanket?
Vuzuz: There will be.
Politician: I have sent for the scissors.
Vuzuz: We have scissors.
Politician_happy: The big scissors.
~ hidePanel(2.4)
~ runEvent("scissors")
Zir_missed: Oh. Those.
-> leave

// Only the vending machine is lit. Grey wool hangs from her pocket.
=== act4_cutsceneA ===
Zir_happy: Good morning, Doctor! It's tomorrow!
Vuzuz: It is two minutes past twelve. First, soup.
~ hidePanel(1.6)
~ runEvent("soup")
Vuzuz: And two for the slow train.
~ hidePanel(1.6)
~ runEvent("tickets")
Zir: It sells train tickets?
Vuzuz: Between the crisps and the combs.
Vuzuz: That bed must have a head. It is surely very far away.
Zir_happy: That's what I've always said! Two of us?
Vuzuz: You, and the Hand.
Zir: You had the exact change ready.
Vuzuz_barely: One does.
~ hidePanel(0.8)
~ runEvent("wool")
Zir: There's wool coming out of your pocket, Doctor.
Vuzuz: Then it is a warm pocket. Wear hats. Both of you.
-> leave

// Between the questions the arm and its button are moved about. Then the tape goes up the sleeve and out of the picture.
=== RivarPerformance ===
Rivar: Could you put that up?
~ hidePanel(1.2)
~ runEvent("armUp")
Rivar: And down?
~ hidePanel(1.2)
~ runEvent("armDown")
Rivar: What if the button's here?
~ hidePanel(1.2)
~ runEvent("buttonHere")
Rivar: Or there?
~ hidePanel(1.2)
~ runEvent("buttonThere")
Zir: It's only a hand. I ordered a hand.
Rivar: Would you read out the tape?
~ hidePanel(1.6)
~ runEvent("tape")
Zir: One metre. Two. Four.
Zir_barely: Nine. The tape's run out.
Zir_happy: So it's not just mine!
Rivar_barely: Where do you end?
-> leave

// She sits still and knits, and says nothing. In the ward the days race by.
=== cutscene_airport ===
ZodiriSecurity: This ticket is thirty-eight years old. It is valid.
ZodiriSecurity: You have crossed out the gate and written "after six".
ZodiriSecurity: Please wait there. Knitting is permitted.
~ hidePanel(2.4)
~ runEvent("ward")
Zir: Doctor, where do we keep the-
~ hidePanel(2.4)
~ runEvent("door")
Zir: Doctor, is it all right if I-
~ hidePanel(2.4)
~ runEvent("machines")
ZodiriNurse: Good day. I am your nurse. Please remove the foam.
~ hidePanel(2.4)
~ runEvent("door")
Zir: Doctor, who covers the-
~ hidePanel(3)
~ runEvent("feet")
Zir_barely: I do.
~ hidePanel(2.4)
~ runEvent("cover")
DOTHIS
~ hidePanel(4)
~ runEvent("gone")
DOTHIS
-> leave

// She knits by daylight. Zir's hole stays in the picture until the end.
=== PaigesReckoning_passed ===
Farmer: So that's where blanket comes from.
Vuzuz: Yes.
MrsRizodovoz: You'll want a thinner wool for the summer.
Vuzuz_barely: I had not thought of a summer.
Zir: Would you show me, Doctor?
Vuzuz: In. Round. Through. Off.
~ runEvent("teach")
Zir_happy: In. Round. Through. Off!
Zir_happy: In. Round. Through.
~ hidePanel(0.8)
~ runEvent("hole")
Zir_missed: Oh.
Zir_missed: I'll undo it. I'll undo the whole row.
~ hidePanel(4)
~ runEvent("look")
Vuzuz_barely: [slow]Leave it in.
-> leave

// Everybody is on the roof, among the washing.
=== cutscene_rooftop ===
-> plan ->
SamuraiGirl: There's a thread in the sky.
~ hidePanel(1.6)
~ runEvent("slack")
SamuraiGirl_barely: It's gone slack.
~ hidePanel(2.6)
~ runEvent("stairs")
Vuzuz: I forgot to cast off.
Zir_happy: Doctor! Where do we keep the-
Vuzuz: Second drawer.
Vuzuz: Who covered those feet?
Zir: I did.
Vuzuz_happy: With the good blanket, I see.
-> one_more_button

=== cutscene_rooftop_vuzuz ===
Vuzuz: Forty.
Zir: What are you doing, Doctor?
Vuzuz: I am missing that bucket.
Vuzuz: I have missed it forty times. It gets no worse.
~ hidePanel(2)
~ runEvent("come")
-> plan ->
Vuzuz: At the head end. I know where it is. I locked it.
-> one_more_button

=== plan ===
HoodieBoy_barely: We tried doing our own. We got as far as.
Barista: Five.
Girl_happy: Not your OWN seven! I press his! He presses mine!
Boy: And the Hand's?
Girl_missed: ...
~ hidePanel(1)
~ runEvent("us")
Girl_happy: US! That's the PLAN!
Zir: It's as long as the house. Where would we stand?
->->

=== one_more_button ===
~ hidePanel(1)
~ runEvent("button")
MrRizodovoz: There's one more button in the lift.
Farmer: Will there be lunch up there?
MrRizodovoz: There wasn't last time.
-> leave

// The bed fits in the picture, with room to spare. Rivar says one thing that is no question. If Vuzuz flew, the slippers come by post.
=== cutscene_rivar ===
-> measured ->
{vuzuzStays: -> slippers | -> parcel}

=== slippers ===
~ runEvent("doorSpeaks")
Vuzuz: Slippers.
~ hidePanel(2.6)
~ runEvent("slippers")
Vuzuz: Left. And the one that is left over.
~ runEvent("zirSpeaks")
Zir: Can it come back, Doctor?
~ runEvent("thirdSpeaks")
Vuzuz_happy: Visiting hours are all of them.
-> home

=== parcel ===
~ hidePanel(0.8)
~ runEvent("post")
~ runEvent("zirSpeaks")
Zir: There's a parcel. It's still warm.
~ hidePanel(2.6)
~ runEvent("slippers")
Zir_happy: Slippers! Left, right, and a lot of sand!
~ runEvent("thirdSpeaks")
Janitor: On my floor.
~ runEvent("zirSpeaks")
Zir: And a card. "Visiting hours are all of them."
-> home

// On to the last level.
=== home ===
~ hidePanel(0.5)
~ runEvent("home")
DOTHIS
-> END

=== measured ===
Rivar: Would you lie straight?
~ hidePanel(1.6)
~ runEvent("tape")
Rivar_barely: One metre ninety?
~ runEvent("zirSpeaks")
Zir: Measure it again!
~ runEvent("rivarSpeaks")
Rivar: Do you know what that is?
~ hidePanel(1)
~ runEvent("ordinary")
Rivar_happy: Ordinary.
->->

=== leave ===
~ endCutscene()
-> END
