namespace Zomvara;

/// <summary>
/// Covers the picture of its camera with black. What <see cref="material"/> has as "_TransitionTex" says where first, "_Cutoff" how far it
/// is, and with "_Distort" the rest turns like water in a drain.
/// </summary>
public sealed class SimpleBlit : ZVBase
{
    public Material material { get; private set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        var wipe = new Filter("Wipe");
        material = wipe.material;
        GetComponent<Camera>()!.AddEffect(wipe);
    }
}
