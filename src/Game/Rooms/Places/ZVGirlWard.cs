/*
 * Stacks the girl's room on a template root from back to front, then hands the sill things, the
 * runner and its animator to the component, where BoyRun uses the last two to send the boy past
 * the window.
 */
namespace Zomvara;

/// <summary>The girl's room. A boy may run past its window.</summary>
public sealed class ZVGirlWard : ZVBase
{
    public GameObject windowBoy = null!;
    public SpriteAnimator windowBoyAnim = null!;

    /// <summary>What stands on the sill, and the string.</summary>
    public SheetSprite things = null!;

    public void BoyRun() => WindowRunner.Run(windowBoy, windowBoyAnim, "GirlWard_Boy_Run");

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVGirlWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, scrVfxControl.ZVWidth / 2);
                place.Layer("GirlWard_View");
                // Added after the view and before the room, so the boy passes in front of the
                // landscape but behind the wall.
                var (runner, clips) = WindowRunner.Add(place, "GirlWard_Boy_Run", 102);
                place.Layer("GirlWard_Room");
                var things = place.Layer("GirlWard_Things");
                root.AddComponent<ZVGirlWard>(ward =>
                {
                    ward.things = things;
                    ward.windowBoy = runner;
                    ward.windowBoyAnim = clips;
                });
            }
        );
}
