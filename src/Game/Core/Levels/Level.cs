namespace Zomvara;

/// <summary>
/// The built-in levels. A name is the level's identifier in files, saved ranks and achievements, so it never changes. The order counts too:
/// the ward remembers how far the story got by comparing values.
/// </summary>
public enum Level
{
    None, Intro, OrientalTechno, OrientalDubstep, Intimate, IntimateH, OrientalInsomniac, InsomniacHard, Lofi, CareLess, SVT, Unreachable,
    Smokin, Murmurs, SongOfTheSea, Boss2, Boss2Hard, BeansHopper, Garden, Lounge, Classy, ClassyH, DistantDuet, Diduza = 26, Heldbeats,
    Rollerdisco, Invisible, Steinway, SteinwayH, KnowYou, LuckyBreak, Injury, Freezeshot = 37, FreezeshotH, AthleteTherapy, RizodovozsTango,
    RozezoZideruzedori, AthleteFinale, VododiDuet, RivarPerformance, RivarRave, PaigesReckoning, Blurred, Bitterness, Montage, Montage2,
    HelpingHands, ArtExercise, GongXi, Halloween, MeetAndTweet, SparkLine, Undaunted, BrightStillness, Pulsebrick, BlackestLuxuryCar,
    TapeStopNight, The90sDecision, GAndTonic, Tutorial_1 = 64, Tutorial_2, Tutorial_3, Tutorial_EighthDelay, Tutorial_DistantDuet,
    Tutorial_Oneshot, Tutorial_Boss2, Tutorial_Lofi, Cutscene_Airport, Playground, Lean, djtest, AfterimageTest, Custom, MyLevel, Trailer,
    FlyAway, Tutorial_OneshotIntro, OpeningCreds, FinalRemix = 89, Boss2Booth, FreezeshotBooth, OST = 94,
}
