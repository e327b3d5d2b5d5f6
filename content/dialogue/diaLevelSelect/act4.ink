// The slow train.

=== Level_Heldbeats_Passed ===
Miner_happy: Well. The hill slept through it.
Zir: What's holding the track up?
Miner: Knitting. You'll not get better ballast.
-> END

=== Janitor_Heldbeats ===
Janitor: Soot on the ceiling, in one long line.
Janitor: About eleven seconds of it.
-> END

=== Level_Rollerdisco_Passed ===
Bodybuilder_happy: Caught the train up! All on the left leg.
Miner: And what did the right one do?
Bodybuilder: Corners.
-> END

=== Janitor_Rollerdisco ===
Janitor: Skate marks. Four carriages and a pudding.
Janitor: It was a good pudding. It held.
-> END

=== Level_Invisible_New ===
Lucia: Oh. Is that a tunnel?
Zir: Mind, it's dark in there.
Lucia_happy: I've always wanted to see that.
-> END

=== Level_Invisible_Passed ===
Lucia: It's full of little holes, your dark.
Zir: Those are stars.
Lucia_happy: Oh. I thought it was worn.
-> END

=== Janitor_Invisible ===
Janitor: Wax. Seven drips, then none.
Janitor: Something in a sheet was reading by the last one.
-> END

=== Level_Steinway_New ===
SamuraiGirl: It's only eleven words. Has anybody noticed that th-
Miner: Tickets, please.
SamuraiGirl_missed: I'm a stowaway.
Miner: Half price.
-> END

=== Level_Steinway_Passed ===
SamuraiGirl_happy: I finished! Nobody stopped me!
Zir: What did you say?
SamuraiGirl_barely: It was about birds. I wasted it.
-> END

=== Janitor_Steinway ===
Janitor: Feathers on the wires, in a row.
Janitor: Hummed them. Then I swept them up.
-> END

=== Level_SteinwayH_Passed ===
Zir: It's past eleven. You're up.
SamuraiGirl: I'm not up. I'm under.
-> END

=== Janitor_SteinwayH ===
Janitor: Owl pellet. Two mice and half a sum.
Janitor: So that was true, about the homework.
-> END

=== Level_KnowYou_New ===
Zir_happy: The head's out here! Why else would she send us?
Miner: Line goes to a cactus.
Zir: And after the cactus?
Miner: Round it.
-> END

=== Level_KnowYou_Passed ===
Zir_barely: A fresh darn. I know that stitch. It's the Doctor's.
Miner: She comes out most Sundays. Brings her own scissors.
Zir_barely: She did say to wear hats.
Miner: All change. That door's home.
-> END

=== Janitor_KnowYou ===
Janitor: Sand. Two buckets, and the kettle.
Janitor: One cactus, then home. I'd have told anybody.
-> END
