/*
 * Gives the targeted arms in each listed room to one character on the beat, through that room's
 * hand controller.
 */
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_SetHandOwner
{
    public override void Run() =>
        RunOnBeat(() =>
        {
            foreach (var place in rooms)
            foreach (var arm in game.GetHandControllerFromInt(place).Targets(hand))
                arm.SetToCharacter(character);
        });
}
