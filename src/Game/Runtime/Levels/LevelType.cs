/*
 * Sorts levels into kinds, of which Tutorial never counts towards completion.
 */
namespace Zomvara;

public enum LevelType
{
    Tutorial,
    Regular,
    Boss,
    Bonus,
    Intermission,
    Collab,
    Challenge,
    Intro,
    Cutscene,
}
