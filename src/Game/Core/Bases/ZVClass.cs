namespace Zomvara;

/// <summary>The same shortcuts as <see cref="ZVBase"/>, for classes that are no components.</summary>
public abstract class ZVClass : ZVClassDll
{
    public scrConductor? conductor => scrConductor.instance;
    public scnBase? wrldBase => scnBase.instance;
    public scnGame? game => scnBase.instance as scnGame;
    public scrGameManager? gm => scrGameManager.instance;
    public ZVInk? ink => scrGameManager.instance?.inkDialogue;
    public ZVConstants gc => ZVConstants.data;
    public bool editorMode => scnEditor.instance is not null;
    public scnEditor? editor => scnEditor.instance;
    public PlatformHelper? platformHelper => PlatformHelper.instance;
    public static scrVfxControl? Vfx => ZVBase.Vfx;
    public static DebugSettings debugSettings => DebugSettings.instance;
}
