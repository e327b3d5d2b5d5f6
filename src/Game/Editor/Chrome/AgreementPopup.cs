/*
 * Asks for the author's word about the music and knows two outcomes. The left button and Accept
 * both hand the agreement to the editor, while the right button and Decline both end in Leave,
 * which quits the editor. A click on the shade closes nothing, so the question stays until one of
 * these is chosen.
 */
using TextAnchor = Zomvara.Engine.TextAnchor;

namespace Zomvara;

/// <summary>Reminds new authors that music belongs to somebody. Without their word, the editor closes again.</summary>
public sealed class AgreementPopup : EditorPopup
{
    private const int Width = 230;
    private const int TextHeight = 44;

    protected override string openSound => "";

    /// <summary>A click beside it is no answer.</summary>
    internal override bool closesOnShade => false;

    public void Show() => OpenInMiddle(Width, TextHeight + UI.ButtonHeight);

    protected override void Build()
    {
        var text = UI.Label(panel, ZVString.Get("editor.agreement"));
        text.wrap = true;
        text.evenLines = true;
        text.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin, Width, TextHeight);
        var agree = UI.Button(panel, ZVString.Get("editor.agreementAgree"), editor.AcceptCopyrightAgreement);
        // Each button is 230 / 2 - 4 = 111 wide. The second starts 119 after the margin, which
        // leaves a gap of 8 and ends flush with the text.
        agree.rectTransform.Put(TextAnchor.UpperLeft, Margin, -Margin - TextHeight, Width / 2 - 4, UI.ButtonHeight);
        var back = UI.Button(panel, ZVString.Get("editor.agreementReturn"), Leave);
        back.rectTransform.Put(TextAnchor.UpperLeft, Margin + Width / 2 + 4, -Margin - TextHeight, Width / 2 - 4, UI.ButtonHeight);
    }

    protected internal override void Accept() => editor.AcceptCopyrightAgreement();

    protected internal override void Decline() => Leave();

    private static void Leave() => editor.Quit(quittingFromWantsToQuit: false);
}
