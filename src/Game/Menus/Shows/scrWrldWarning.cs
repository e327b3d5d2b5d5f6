/*
 * Registers the maker of the warning scene: a black stage whose manager gets a dialogue on a
 * canvas of its own, and a page on the first canvas where a WarningScene builds the rest itself.
 */
namespace Zomvara;

/// <summary>The root of the scene in which the keyboard complains.</summary>
public sealed class scrWrldWarning : scnBase
{
    internal static void Register() =>
        Scenes.Register(
            GC.SceneWarning,
            static () =>
            {
                var scene = MenuStage.Make<scrWrldWarning>(GC.SceneWarning, Color.black, out var manager);
                var canvas = MenuStage.MakeCanvas(scene).transform;
                manager.inkDialogue = ZVInk.Make(MenuStage.MakeCanvas(scene, "Dialogue", order: 10));
                GameObject.Assemble(() =>
                    MenuStage.Page(canvas, "Keyboard").gameObject.AddComponent<WarningScene>(static warning => warning.Build())
                );
            }
        );
}
