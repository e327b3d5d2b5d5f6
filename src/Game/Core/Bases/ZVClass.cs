/*
 * Forwards each read to the static that holds the object, so nothing is stored here and the result
 * changes with the scene. The exclamation marks only quiet the compiler: game, for example, is
 * null while the current scene is no scnGame.
 */
namespace Zomvara;

/// <summary>The shortcuts of <see cref="ZVBase"/>, for classes that are no components.</summary>
public abstract class ZVClass : ZVClassDll
{
    public static scrConductor conductor => scrConductor.instance;
    public static scnBase wrldBase => scnBase.instance!;
    public static scnGame game => (scnBase.instance as scnGame)!;
    public static scrGameManager gm => scrGameManager.instance!;
    public static ZVInk ink => scrGameManager.instance?.inkDialogue!;
    public static ZVConstants gc => ZVConstants.data;
    public static bool editorMode => scnEditor.instance is not null;
    public static scnEditor editor => scnEditor.instance!;
    public static PlatformHelper platformHelper => PlatformHelper.instance!;
    public static scrVfxControl Vfx => ZVBase.Vfx;
    public static DebugSettings debugSettings => DebugSettings.instance;
}
