using Zomvara.Engine;

namespace Zomvara;

/// <summary>Lives across scenes and holds what all of them need.</summary>
public class scrGameManager : ZVBase
{
    public static scrGameManager? instance;

    public ZVInk? inkDialogue;
    public Transform? parentContainer;

    /// <summary>Everything drawn that hears of bars, and everything that moves on beats.</summary>
    public List<Entity> entityPool = [];
    public List<InvisibleEntity> invisibleEntityPool = [];

    /// <summary>Reads the twelve volumes of the settings and hands them to the mixer.</summary>
    public static void LoadSavedVolumes() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        instance = this;
    }
}
