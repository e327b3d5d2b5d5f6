namespace Zomvara;

/// <summary>Hides its object in the level editor, or everywhere else.</summary>
public sealed class DisableIfEditor : ZVBase
{
    /// <summary>True for an object that is only meant for the editor.</summary>
    public bool negate;

    protected override void OnStart()
    {
        base.OnStart();
        if (editorMode != negate)
            gameObject.SetActive(false);
    }
}
