namespace Zomvara;

/// <summary>A form in which visitors of a show rate the game. The answers are only written to the log.</summary>
public sealed class Survey : ZVBase
{
    private static readonly Color warning = Color.Rgb(0xFF7D26);

    public StarSlider rating = null!;
    public StarSlider difficulty = null!;
    public Text email = null!;
    public InputField commentsInputField = null!;
    public Text commentsPlaceholder = null!;
    public Button sendButton = null!;
    public Text sendButtonText = null!;

    /// <summary>Leads back to the page before. The scene decides which one it is.</summary>
    public Action? onBack;
    private int mTimesErrorShown;

    public void Send()
    {
        var comments = commentsInputField.text;
        if (comments.Length == 0)
        {
            AskForComment();
            return;
        }
        sendButton.interactable = false;
        sendButtonText.text = "Thanks for your feedback!";
        string[] answers =
        [
            "version: " + GC.VersionText,
            "rating: " + rating.NumberOfStars,
            "difficulty: " + difficulty.NumberOfStars,
            "comments: " + comments,
            "email: " + email.text,
        ];
        Log.Info("sent :\n" + string.Join(", ", answers));
    }

    public void GoBack() => onBack?.Invoke();

    public void Quit()
    {
        Log.Info("quitting");
        App.Quit();
    }

    private void AskForComment()
    {
        if (mTimesErrorShown++ > 0)
            return;
        commentsPlaceholder.color = warning;
        commentsPlaceholder.text += "<- here";
    }
}
