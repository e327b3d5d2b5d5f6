namespace Zomvara;

/// <summary>Visitors of a show leave their address here. It is added to a file on the desktop. No menu leads here: "--scene scnSignup" does.</summary>
public sealed class ZVWrldSignup : scnBase
{
    private const string FileName = "signupEmails.json";
    private const string Texts = "signup.";

    /// <summary>Where the file lies, if not on the desktop.</summary>
    internal string? folder;
    public InputField email = null!;

    internal static void Register() =>
        Scenes.Register(
            GC.SceneSignup,
            static () =>
            {
                var scene = MenuStage.Make<ZVWrldSignup>(GC.SceneSignup, Theme.Yellow);
                scene.Build(MenuStage.Page(MenuStage.MakeCanvas(scene).transform, "Form"));
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        conductor.SetBPM(82);
        PlaySound("sndScribble");
        // Whoever types at once means the address.
        email.ActivateInputField();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (Engine.Input.GetKeyDown(Key.Return))
            SubmitButton();
        else if (Engine.Input.GetKeyDown(Key.Escape))
            CancelButton();
    }

    public void SubmitButton()
    {
        Save(email.text);
        GoToLevelSelect();
    }

    public void CancelButton() => GoToLevelSelect();

    /// <summary>Adds an address in a line of its own. A text of several lines would be several addresses, and isn't written.</summary>
    public void Save(string address)
    {
        if (address.Length == 0 || address.ReplaceLineEndings("") != address)
            return;
        try
        {
            // Some homes have no desktop yet, and the file must not end up beside the game.
            folder ??= Environment.GetFolderPath(Environment.SpecialFolder.DesktopDirectory, Environment.SpecialFolderOption.Create);
            File.AppendAllText(Path.Combine(folder, FileName), "\n" + address);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The address can't be written: {e.Message}");
        }
    }

    private void Build(Transform page)
    {
        UI.Panel(page, "Paper").rectTransform.Put(TextAnchor.UpperLeft, 46, -34, 260, 124);
        MenuWords.Set(MenuWords.Make(page, "Title", 60, 52, 232, Theme.Ink), ZVString.Get(Texts + "title"));
        MenuWords.Set(MenuWords.Make(page, "About", 60, 70, 232, Theme.Plum), ZVString.Get(Texts + "about"), bold: false);
        email = UI.Field(page, "Email", placeholder: ZVString.Get("survey.email"));
        email.rectTransform.Put(TextAnchor.UpperLeft, 76, -90, 200, UI.FieldHeight);
        AddButton("submit", 76, SubmitButton);
        AddButton("cancel", 182, CancelButton);

        void AddButton(string name, float x, Action action) =>
            UI.Button(page, ZVString.Get(Texts + name), action).rectTransform.Put(TextAnchor.UpperLeft, x, -118, 94, UI.ButtonHeight);
    }
}
