namespace Zomvara;

/// <summary>The main menu.</summary>
public class scnMenu : scnBase
{
    public new static scnMenu? instance;
}
