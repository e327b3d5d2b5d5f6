namespace Zomvara;

/// <summary>The browser of levels that players made.</summary>
public class scnCLS : scnBase
{
    public new static scnCLS? instance;
}
