using ZVLevelEditor;

namespace Zomvara;

/// <summary>Base of the editor's components, with shortcuts to its parts.</summary>
public abstract class ZVEditorBase : ZVBaseDllDummy
{
    public const int SongTabIndex = (int)Tab.Song;
    public const int RowsTabIndex = (int)Tab.Rows;
    public const int ActionsTabIndex = (int)Tab.Actions;
    public const int RoomsTabIndex = (int)Tab.Rooms;
    public const int SpritesTabIndex = (int)Tab.Sprites;
    public const int WindowsTabIndex = (int)Tab.Windows;

    /// <summary>Stands for every row.</summary>
    public const int AllRowsIndex = LevelEvent_Base.AllRows;

    public static scnEditor editor => scnEditor.instance!;

    /// <summary>The open level and all that can be done with it.</summary>
    public static EditorModel model => editor.model;
    public static scrConductor conductor => scrConductor.instance;
    public static ZVConstants constants => ZVConstants.data;
    public static ZVConstants gc => ZVConstants.data;

    /// <summary>The scene in which the level is tried out, while it is loaded.</summary>
    public static scnGame? game => scnEditor.gameInstance;
    public static DebugSettings debugSettings => DebugSettings.instance;

    public static int cellWidth => model.grid.cellWidth;
    public static int cellHeight => model.grid.cellHeight;

    /// <summary>Plays a sound at once, even while the sounds of the level pause.</summary>
    public static AudioSource? LevelEditorPlaySound(string sound, string group, float volume = 1, float pitch = 1, float pan = 0) =>
        scrConductor.PlayImmediately(
            sound,
            volume,
            ZVUtils.GetMixerGroup(group),
            pitch,
            pan,
            isBeatSound: false,
            ignoreListenerPause: true
        );
}
