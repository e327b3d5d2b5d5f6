/*
 * Lets code name an achievement as a checked value instead of loose text.
 */
namespace Zomvara;

/// <summary>Achievements that the code calls by value; the store knows them by these names.</summary>
public enum Achievement
{
    /// <summary>
    /// Renaming a member breaks its match with the store. Numbers follow the order, Act1Complete
    /// being 0 and Act2Complete 1, so a member inserted midway shifts those after it.
    /// </summary>
    Act1Complete, Act2Complete, Act3Complete, Act4Complete, EarlyAccessComplete, ZivuZoroComplete, LevelIntimatePerfect,
    LevelOrientalInsomniacPerfect, LevelSVTPerfect, LevelSmokinPerfect, LevelPomeranianPerfect, LevelGardenPerfect, LevelBoss2Perfect,
    LevelDiduzaPerfect, LevelHeldbeatsPerfect, LevelRollerdiscoPerfect, LevelInsomniacHardPerfect, LevelBeansHopperPerfect, BeansHopperFail,
    CoopAny, FirstPerfect, ZomvaDog, LevelSelectHeadache, LevelSelectSpam, LevelLuckyBreakCoopPerfect, LevelInjuryPerfect,
    LevelFreezeshotHA, Eavesdropping, LevelRozezoZideruzedoriAny, Act5Complete, Act6Complete, Act7Complete, LevelVododiDuetPerfect,
    LevelMontagePerfect,
}
