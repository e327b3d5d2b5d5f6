using Zomvara.Engine;

namespace Zomvara;

/// <summary>Lives across scenes and holds what all of them need.</summary>
public class scrGameManager : ZVBase
{
    public static scrGameManager? instance;

    public ZVInk? inkDialogue;
    public Transform? parentContainer;

    /// <summary>Reads the twelve volumes of the settings and hands them to the mixer.</summary>
    public static void LoadSavedVolumes() { }
}
