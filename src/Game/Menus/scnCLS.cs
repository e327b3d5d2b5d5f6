namespace Zomvara;

/// <summary>The browser of levels that players made.</summary>
public class scnCLS : scnBase
{
    public static new scnCLS? instance;

    protected override bool hasSamuraiMode => false;
}
