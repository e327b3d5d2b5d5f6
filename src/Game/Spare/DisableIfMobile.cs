namespace Zomvara;

/// <summary>Hides its object on phones, or everywhere else.</summary>
public sealed class DisableIfMobile : ZVBase
{
    /// <summary>True for an object that is only meant for phones.</summary>
    public bool negate;

    protected override void OnStart()
    {
        base.OnStart();
        if (scnBase.isMobile != negate)
            gameObject.SetActive(false);
    }
}
