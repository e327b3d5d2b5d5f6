/*
 * Builds a form with two star ratings, an email field, a comment field and three buttons. Send
 * insists on a comment, then writes all answers as one entry to the log and closes itself to
 * further use. Going back is left to onBack, which the owner of the form sets after Make.
 */
namespace Zomvara;

/// <summary>A form in which visitors of a show rate the game. The answers are only written to the log.</summary>
public sealed class Survey : ZVBase
{
    private const int Stars = 5;
    private const float StarStep = 14;
    private const float LabelX = 30;
    private const float FieldX = 120;
    private const float FieldWidth = 190;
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
    /// <summary>
    /// Counts the attempts to send without a comment, so that the hint is added only once.
    /// </summary>
    private int mTimesErrorShown;

    /// <summary>Builds the form on a page as large as the screen.</summary>
    public static Survey Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var page = MenuStage.Page(parent, "Survey");
            UI.Panel(page, "Paper").rectTransform.Fill(left: 16, bottom: 12, right: 16, top: 12);
            return page.gameObject.AddComponent<Survey>(static survey => survey.Build());
        });

    /// <summary>
    /// Only the comment is required. The stars and the email are logged as they stand, even if
    /// nobody touched them.
    /// </summary>
    public void Send()
    {
        var comments = commentsInputField.text;
        if (comments.Length == 0)
        {
            AskForComment();
            return;
        }
        // Nothing in the class switches the button on again, so a form is sent once, even if the
        // visitor leaves the page and returns.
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

    /// <summary>
    /// Does nothing while onBack isn't set.
    /// </summary>
    public void GoBack() => onBack?.Invoke();

    public void Quit()
    {
        Log.Info("quitting");
        App.Quit();
    }

    private void Build()
    {
        rating = AddStars("rating", 28);
        difficulty = AddStars("difficulty", 50);
        AddLabel("email", 74);
        email = (Text)AddField("email", 70, UI.FieldHeight, LineType.SingleLine).textComponent;
        AddLabel("comments", 96);
        commentsInputField = AddField("comments", 92, 44, LineType.MultiLineNewline);
        // Kept because AskForComment changes the placeholder, which is what an empty field shows.
        commentsPlaceholder = (Text)commentsInputField.placeholder!;
        sendButton = AddButton("send", 120, 110, Send);
        sendButtonText = (Text)sendButton.words!;
        AddButton("back", 30, 60, GoBack);
        AddButton("quit", 250, 60, Quit);
    }

    private void AddLabel(string name, float y) =>
        MenuWords.Set(
            MenuWords.Make(transform, name, LabelX, y, FieldX - LabelX - 4, Theme.Ink, TextAnchor.MiddleLeft),
            ZVString.Get("survey." + name),
            bold: false
        );

    private InputField AddField(string name, float y, float height, LineType lines)
    {
        var field = UI.Field(transform, name + "Field", placeholder: ZVString.Get($"survey.{name}.hint"), lines: lines);
        // Callers give y as a distance down from the top edge, hence the minus sign.
        field.rectTransform.Put(TextAnchor.UpperLeft, FieldX, -y, FieldWidth, height);
        return field;
    }

    private Button AddButton(string name, float x, float width, Action onClick)
    {
        var button = UI.Button(transform, ZVString.Get("survey." + name), onClick, name);
        // All buttons share one row, so x and width must leave gaps: back covers 30 to 90, send
        // 120 to 230 and quit 250 to 310.
        button.rectTransform.Put(TextAnchor.UpperLeft, x, -146, width, UI.ButtonHeight);
        return button;
    }

    /// <summary>Stars that are given with a slider.</summary>
    private StarSlider AddStars(string name, float y)
    {
        AddLabel(name, y);
        var frames = Resources.LoadSheet("Menus/demo/star").frames;
        var slider = UI.Slider(transform, name + "Slider", 0, 1, StarSlider.UntouchedValue);
        // The slider takes what the stars leave of the field's width: it starts at 120 + 70 + 8 =
        // 198 and is 190 - 70 - 8 = 112 wide, so it ends at 310 like the text fields.
        slider.rectTransform.Put(TextAnchor.UpperLeft, FieldX + Stars * StarStep + 8, -y + 3, FieldWidth - Stars * StarStep - 8, 15);
        return slider.gameObject.AddComponent<StarSlider>(stars =>
        {
            // The sheet's frames have to come in the order empty, half, full.
            stars.slider = slider;
            (stars.emptyStar, stars.halfStar, stars.fullStar) = (frames[0], frames[1], frames[2]);
            // The pictures run from left to right, at x = 120 to 176, and belong to the form
            // rather than to the slider, since transform here is the survey's.
            stars.stars =
            [
                .. Enumerable.Range(0, Stars).Select(i => MenuStage.Picture(transform, name + i, frames[0], FieldX + i * StarStep, y)),
            ];
        });
    }

    private void AskForComment()
    {
        // The count is compared before it rises: the first attempt sees 0 and goes on, later ones
        // return, or "<- here" would be appended again and again.
        if (mTimesErrorShown++ > 0)
            return;
        commentsPlaceholder.color = warning;
        commentsPlaceholder.text += "<- here";
    }
}
