/*
 * Registers a template that stacks a view, a runner, a room and the things in it, and hands the
 * runner and her clips to the component, so that GirlRun can later send her past.
 */
namespace Zomvara;

/// <summary>The boy's room. A girl may run past its window.</summary>
public sealed class ZVBoyWard : ZVBase
{
    public GameObject windowGirl = null!;
    public SpriteAnimator windowGirlAnim = null!;

    /// <summary>What stands on the sill, and the string.</summary>
    public SheetSprite things = null!;

    public void GirlRun() => WindowRunner.Run(windowGirl, windowGirlAnim, "BoyWard_Girl_Run");

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVBoyWard>(),
            static root =>
            {
                var place = new PlaceBuilder(root, scrVfxControl.ZVWidth / 2);
                place.Layer("BoyWard_View");
                // Added between the view and the room, so that she is drawn over the one and
                // behind the other.
                var (runner, clips) = WindowRunner.Add(place, "BoyWard_Girl_Run", 101);
                place.Layer("BoyWard_Room");
                var things = place.Layer("BoyWard_Things");
                root.AddComponent<ZVBoyWard>(ward =>
                {
                    ward.things = things;
                    ward.windowGirl = runner;
                    ward.windowGirlAnim = clips;
                });
            }
        );
}
