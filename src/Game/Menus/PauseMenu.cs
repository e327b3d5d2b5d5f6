namespace Zomvara;

/// <summary>The menu over a stopped level.</summary>
public class PauseMenu : ZVBase
{
    public bool showing;
}
