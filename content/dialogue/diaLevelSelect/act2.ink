// The east wing, where nobody can stop.

=== Level_Lofi_Passed ===
HoodieBoy_happy: It stopped. Did you hear that? It just.
Zir: And how does it go on?
HoodieBoy: It doesn't, that's what's so.
Barista: Finish your toast, then. While you're at it.
-> END

=== Janitor_Lofi ===
Janitor: Four hundred and eleven cups, each with a sip left.
Janitor: He doesn't finish those either.
-> END

=== Level_CareLess_Passed ===
Barista: I've mislaid a cocoa.
HoodieBoyBlue_barely: It's here, it's all over the.
Barista: Well, it's no use to me now. Drink it.
{stairsWereTaken:
  Barista: The stairs are free. I've kept them warm.
}
-> END

=== Janitor_CareLess ===
Janitor: Marshmallow, under the M.
Janitor: He's been spelling round it.
-> END

=== Level_SVT_New ===
Politician: I will be brief, in four parts.
Zir: Which one is this?
Politician_happy: Part one. What do we mean by "brief"?
-> END

=== Level_SVT_Passed ===
Politician_happy: I have finished! May I say that again?
Zir_happy: Sixteen metres off! What will you do with the afternoon?
Politician: Is there anything here that isn't open yet?
Zir: The pool.
Politician_barely: Something one could cut.
-> END

=== Janitor_SVT ===
Janitor: Commas. Thousands.
Janitor: You can't hoover them. They catch.
-> END

=== Level_Unreachable_Passed ===
Politician_happy: [slow]No further questions.
Zir: He's smiling. Six centimetres, side to side.
-> END

=== Janitor_Unreachable ===
Janitor: A thousand empty chairs.
Janitor: They'd left them very tidy.
-> END

=== Level_Smokin_New ===
SmokinBarista: What are you all doing here?
Zir: Not looking.
SmokinBarista: Do it over there.
-> END

=== Level_Smokin_Passed ===
SmokinBarista_happy: You can turn round now.
Zir: Who heats this counter?
SmokinBarista: Nobody. It's wool. It came warm.
-> END

=== Janitor_Smokin ===
Janitor: Cup rings. On the tables, on the ceiling, on me.
Janitor: She says she wasn't there.
-> END

=== Level_SongOfTheSea_New ===
Rodney: Doctor thinks Tuesday.
Zir: I never said Tuesday.
Rodney_barely: Not you.
-> END

=== Level_SongOfTheSea_Passed ===
Rodney_happy: All the way to the edge, and nobody's ever shut it?
Barista: Not on my shift.
Rodney: Doctor would like to see that in writing.
SamuraiGirl: When the Hand presses, down in the cellar the f-
Barista: One cocoa, no spoon!
-> END

=== Janitor_SongOfTheSea ===
Janitor: Wet footprints, coming from a dry pool.
Janitor: Mopped them up. Put them in the pool. It's a start.
-> END

=== Level_Murmurs_Passed ===
ZadiGuitar_happy: He's off. It was the bit with the.
Rodney_barely: Sssh.
ZadiGuitar: Sorry.
-> END

=== Janitor_Murmurs ===
Janitor: Water up to the second shelf. Gone by five.
Janitor: It left a line. I've dusted it.
-> END

=== Level_Boss2_New ===
Barista: Who's leaning on the counter?
Zir: Nobody.
Barista_missed: Then why's it leaving?
HoodieBoy_missed: It's got all the.
-> END

=== Level_Boss2_Passed ===
Barista: One cup. And the ceiling's still up.
HoodieBoy_happy: I recorded it. That'd make a really good.
Barista: So sweep up, if you're looking.
Zir_barely: The counter's come out in the cellar. Two tapes say so.
Politician_happy: Out through the door, Hand! I have something to unveil!
-> END

=== Janitor_Boss2 ===
Janitor: Eighty-nine cups, and one in instalments.
Janitor: I've kept the handle.
-> END

=== Level_BeansHopper_Passed ===
Farmer_happy: That's lunch, then.
Beans: Hop.
Farmer_barely: That was lunch.
-> END

=== Janitor_BeansHopper ===
Janitor: One bean, in the sugar.
Janitor: It had put its feet up. Foot.
-> END

=== Level_Boss2Hard_Passed ===
Farmer: Out all night. Look at the state of him.
Beans_happy: I've been on a bus.
-> END

=== Janitor_Boss2Hard ===
Janitor: Muddy footprints. Very small. All left feet.
Janitor: He sends his regards to the tin.
-> END

=== Level_Bitterness_Passed ===
Barista: The metres are on you again. So the tea's on us.
HoodieBoy: How do you even take your.
Zir: Everybody's up on the roof. It's washing day.
Barista: You carry the pegs. You've got the fingers.
-> END

=== Janitor_Bitterness ===
Janitor: Both halves of every cup.
Janitor: Somebody had tried pressing them together.
-> END
