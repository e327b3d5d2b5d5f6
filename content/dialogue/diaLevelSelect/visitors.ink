// Who waits in the cellar, and the band.

=== Level_MeetAndTweet_Passed ===
Owl: Say something of your own.
Parrot: Say something of your own.
Owl: I'm waiting.
Parrot_happy: Dinner?
-> END

=== Janitor_MeetAndTweet ===
Janitor: Seed husks, in two heaps.
Janitor: They've moved the heaps together.
-> END

=== Level_SparkLine_Passed ===
Sophia_happy: [shout]HA!
Zir: There was a cake here.
Sophia: It's a girder now.
-> END

=== Janitor_SparkLine ===
Janitor: Balloon skins, welded to the coat hooks.
Janitor: Festive.
-> END

=== Level_Undaunted_Passed ===
Quaver_happy: We've signed! A rest every eight bars!
Clef: And cushions on the lines.
Treble: And nobody plays us on a comb.
-> END

=== Janitor_Undaunted ===
Janitor: Picket line, in chalk.
Janitor: I mopped up to it. I don't cross those.
-> END

=== Level_BrightStillness_Passed ===
Saturday: What's this one called?
Allison: Sunday.
Saturday_happy: Are you having all of it?
-> END

=== Janitor_BrightStillness ===
Janitor: Calendar leaves in the bin. All Mondays.
Janitor: People will do that.
-> END

=== Level_Pulsebrick_Passed ===
Cranky_barely: I can hear a clock.
Lune: That's you.
-> END

=== Janitor_Pulsebrick ===
Janitor: A spring under every cushion.
Janitor: I sat down. Then I was over there.
-> END

=== Level_BlackestLuxuryCar_Passed ===
Buro: Whose is the loud car?
Viz_happy: Yours. It was always yours. Now it says so.
-> END

=== Level_TapeStopNight_New ===
Buro: Applause for Viz. Applause for Marija. Filed.
Viz: Where's yours?
Buro: I was holding the stapler.
-> END

=== Level_TapeStopNight_Passed ===
Marija_happy: One, two, three, Buro!
Buro_barely: It's usually four.
-> END

=== Level_The90sDecision_New ===
Viz: The slow encore, or the fast one?
Marija_happy: Yes!
-> END

=== Level_The90sDecision_Passed ===
Buro: The hall would like to go home now.
Marija_happy: Yes! After this one! And this one!
-> END
