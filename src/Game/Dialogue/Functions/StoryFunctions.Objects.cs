/*
 * Binds names that stories can call to changes of scene objects, the first room's camera and the
 * expressions of characters. Movements of objects and camera both end in MoveTransform, which
 * starts a tween and tells ink how long to wait, while scales take effect at once. Scene objects
 * are looked up through Find when the change is due, and a name that it refuses leads to a warning
 * and no change.
 */
using System.Numerics;
using Zomvara.Ink;

namespace Zomvara;

// Functions that move, scale and animate the objects of the scene, by their names.
public sealed partial class StoryFunctions
{
    private void BindObjects(Story story)
    {
        // The axes and isEased decide which arguments a story has to pass, so a change here
        // affects the stories that use the name.
        BindMove(story, "move", axes: "xy", isEased: false, translate: false);
        BindMove(story, "move_ease", axes: "xy", isEased: true, translate: false);
        BindMove(story, "moveX", axes: "x", isEased: false, translate: false);
        BindMove(story, "moveX_ease", axes: "x", isEased: true, translate: false);
        BindMove(story, "moveY", axes: "y", isEased: false, translate: false);
        BindMove(story, "moveY_ease", axes: "y", isEased: true, translate: false);
        BindMove(story, "translate", axes: "xy", isEased: false, translate: true);
        BindMove(story, "translate_ease", axes: "xy", isEased: true, translate: true);
        BindMove(story, "translateX", axes: "x", isEased: false, translate: true);
        BindMove(story, "translateX_ease", axes: "x", isEased: true, translate: true);
        BindMove(story, "translateY", axes: "y", isEased: false, translate: true);
        BindMove(story, "translateY_ease", axes: "y", isEased: true, translate: true);

        BindCamera(story, "moveCam", isEased: true, translate: false);
        BindCamera(story, "moveCam_ease", isEased: true, translate: false);
        BindCamera(story, "translateCam", isEased: false, translate: true);
        BindCamera(story, "translateCam_ease", isEased: true, translate: true);

        story.BindExternalFunction<string, float>("scaleX", static (name, x) => Scale(name, s => s with { X = x }));
        story.BindExternalFunction<string, float>("scaleY", static (name, y) => Scale(name, s => s with { Y = y }));
        story.BindExternalFunction<string, float, float>("scale", static (name, x, y) => Scale(name, s => s with { X = x, Y = y }));
        story.BindExternalFunction<string, float>("waitN", static (name, x) => Scale(name, s => s with { X = x }));

        story.BindExternalFunction<string, string>("animCharacter", static (name, animation) => Animate(name, animation));
        story.BindExternalFunction<string, string>("playExpression", static (name, expression) => PlayExpression(name, expression));
        story.BindExternalFunction<string, string, float>(
            "playExpressionD",
            (name, expression, delay) =>
            {
                // Divided by the game's speed because the timer runs unscaled: at speed 2, a delay
                // of 3 takes 1.5 seconds. The object is looked up only when that time is over, so
                // one that appears meanwhile is found.
                var seconds = delay / ZVTime.speed;
                Tween.Call(seconds, () => PlayExpression(name, expression), new() { unscaled = true });
                ink.WaitForAnimation(seconds);
            }
        );
    }

    /// <summary>Binds a movement. Its arguments are the object's name, a number for each axis, the seconds, and the ease if it has one.</summary>
    private void BindMove(Story story, string name, string axes, bool isEased, bool translate) =>
        BindGeneral(
            story,
            name,
            a =>
            {
                // Counts inside the callback, so each call starts again after the name. For
                // move_ease, x is argument 1, y is 2, the seconds are 3 and the ease is 4; for
                // moveX, x is 1 and the seconds are 2. This is why x must be read before y.
                var at = 1;
                float? x = axes.Contains('x') ? To<float>(a, at++) : null;
                float? y = axes.Contains('y') ? To<float>(a, at++) : null;
                MoveSceneObject(To<string>(a, 0), x, y, To<float>(a, at), isEased ? To<string>(a, at + 1) : "", translate);
                return null;
            }
        );

    /// <summary>
    /// The arguments are x, y, the seconds and, if eased, the ease. Both axes are required, so the
    /// positions are fixed and need no counting.
    /// </summary>
    private void BindCamera(Story story, string name, bool isEased, bool translate) =>
        BindGeneral(
            story,
            name,
            a =>
            {
                // Without a level nothing moves, and ink is not told to wait.
                if (Level is not null)
                    MoveTransform(
                        Vfx.rooms[0].cameraContainer,
                        To<float>(a, 0),
                        To<float>(a, 1),
                        To<float>(a, 2),
                        isEased ? To<string>(a, 3) : "",
                        translate
                    );
                return null;
            }
        );

    private void MoveSceneObject(string name, float? x, float? y, float duration, string ease, bool translate)
    {
        if (Find(name) is { } found)
            MoveTransform(found.transform, x, y, duration, ease, translate);
    }

    private void MoveTransform(Transform moved, float? x, float? y, float duration, string ease, bool translate)
    {
        var start = moved.localPosition;
        // A null axis stays where it is, and Z is kept. From (3, 4), an x of 2 without y leads to
        // (5, 4) when translating and to (2, 4) otherwise.
        var to = translate ? start + new Vector3(x ?? 0, y ?? 0, 0) : start with { X = x ?? start.X, Y = y ?? start.Y };
        // A text that names no ease gives Linear, so the object still moves.
        moved.TweenLocalMove(to, duration, new() { ease = ZVUtils.ParseEnum(ease, Ease.Linear) });
        ink.WaitForAnimation(duration);
    }

    /// <summary>
    /// The callback gets the current scale, so the axes that it does not set survive.
    /// </summary>
    private static void Scale(string name, Func<Vector3, Vector3> change)
    {
        if (Find(name) is { } found)
            found.transform.localScale = change(found.transform.localScale);
    }

    private static void Animate(string character, string animation)
    {
        // Looks in the table of named characters, not among the scene's objects as PlayExpression
        // does.
        if (scrChar.namedCharacters.GetValueOrDefault(character) is { } found && found.Exists())
            found.PlayExpression(animation);
        else
            Log.Warning($"[ZVInk] There is no character {character}");
    }

    private static void PlayExpression(string name, string expression)
    {
        if (Find(name) is not { } found)
            return;
        if (found.GetComponentInChildren<scrChar>() is { } character)
            character.PlayExpression(expression);
        else
            Log.Warning($"[ZVInk] {name} is no character");
    }

    private static GameObject? Find(string name)
    {
        // An object is refused if it lies under the pause menu, if it has the menu below it, since
        // changing a parent carries its children along, or if it is the menu's camera. The last
        // two checks include an inactive menu. Callers get the same null and warning as for a
        // missing name.
        if (GameObject.Find(name) is { } found && !ShowsPauseMenu(found))
            return found;
        Log.Warning($"[ZVInk] There is no object {name} in this scene");
        return null;
    }

    /// <summary>A story may come from a stranger, and the player must see the way out of the level.</summary>
    private static bool ShowsPauseMenu(GameObject found) =>
        found.GetComponentInParent<PauseMenu>() is not null
        || found.GetComponentInChildren<PauseMenu>(includeInactive: true) is not null
        || GameObject.FindComponent<PauseMenu>(includeInactive: true)?.pauseMenuCamera.gameObject == found;
}
