/*
 * Starts the editor on a level file and gives derived tests short ways to select, press and type
 * like a user. Editor, Model and Panel read the running scene, so a test starts it first, with
 * Open or Start. The helpers run frames after their input, so that a test can check the result at
 * once.
 */
using Xunit;
using Zomvara.Game.Tests.Menus;
using ZVLevelEditor;

namespace Zomvara.Game.Tests.Editor;

/// <summary>Opens levels in the editor and works on them with keys and the mouse, like an author.</summary>
public abstract class EditorPlay : MenuPlay
{
    protected const string Row = "{ \"row\": 0, \"character\": \"Boy\" }";
    protected const string Beat = "{ \"type\": \"AddClassicBeat\", \"bar\": 1, \"beat\": 1, \"row\": 0, \"tick\": 1 }";
    protected const string Flashes = "{ \"type\": \"Flash\", \"bar\": 1, \"beat\": 3 }, { \"type\": \"Flash\", \"bar\": 1, \"beat\": 5 }";

    protected string LevelPath => Path.Combine(FileFolder, "ward.zvlevel");

    /// <summary>
    /// Read anew at each access: when the scene is loaded again this gives the new editor, so a
    /// test that compares both keeps the old one in a local.
    /// </summary>
    protected static scnEditor Editor => scnEditor.instance!;
    protected static EditorModel Model => Editor.model;
    protected static InspectorPanel Panel => Editor.inspectorPanelManager.GetCurrent()!;

    protected void Open(string events, Tab tab)
    {
        File.WriteAllText(LevelPath, LevelTexts.Read(67, events, Row).Encode());
        Start("scnEditor", LevelPath);
        Game.Frame();
        Editor.ShowTabSection(tab, playSound: false);
        Game.Frames(2);
    }

    /// <summary>
    /// The pattern also fails on a null instance, so this may be called right after Open.
    /// </summary>
    protected void WaitForPreview() => Assert.True(Game.Until(static () => scnEditor.gameInstance is { levelFinishedLoading: true }));

    protected LevelEventControl_Base SelectFirst<T>()
        where T : LevelEvent_Base
    {
        // Throws if the level has no event of this type.
        var block = Model.document.eventControls.First(block => block.levelEvent is T);
        Model.selection.SelectEventControl(block, sound: false);
        Game.Frames(2);
        return block;
    }

    protected void PressWithControl(Key key)
    {
        InputFeed.KeyDown(Key.LeftControl);
        Press(key);
        InputFeed.KeyUp(Key.LeftControl);
        Game.Frame();
    }

    /// <summary>Types into a field, or into the one of a control.</summary>
    protected void Type(Component at, string text, Key end)
    {
        var field = at.GetComponentInChildren<InputField>()!;
        // Leaves a focused field as it is. SelectAll then makes the text replace the old content.
        if (!field.isFocused)
            Click(field);
        field.SelectAll();
        InputFeed.Text(text);
        Game.Frame();
        Press(end, 0.1);
    }

    protected void AssertNoException() =>
        Assert.DoesNotContain(Game.Lines, static line => line.StartsWith("Exception", StringComparison.Ordinal));
}
