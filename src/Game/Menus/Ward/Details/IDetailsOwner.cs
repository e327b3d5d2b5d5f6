namespace Zomvara;

/// <summary>The scene that shows the details of a level before it starts.</summary>
public interface IDetailsOwner
{
    /// <summary>Starts the level of that name. The panel has set the speed and the number of players.</summary>
    void GoToLevel(string level);

    /// <summary>The player clicked beside the panel.</summary>
    void CloseDetails();

    /// <summary>What the patient says, or an empty text.</summary>
    string QuoteOf(Level level);
}
