/*
 * Builds and updates a small coloured label for an artist's approval level. Make assembles the
 * block, its centred text and the click report, and hands the first two to the component. UpdateUI
 * then derives visibility, colours, text and size from one level, which stays readable in
 * approvalLevel.
 */
using Zomvara;
using Corner = Zomvara.Engine.TextAnchor;

namespace ZVLevelEditor;

/// <summary>Shows by its colour what an artist allows. An artist whom nobody has asked yet has none.</summary>
public sealed class ApprovalLevelBadge : ZVEditorBase
{
    public const int Height = 13;
    private const int Dot = 9;
    private const int Border = 8;

    private Image background = null!;
    private Text text = null!;

    /// <summary>Called by a click.</summary>
    public Action? onClick;

    public ApprovalLevel approvalLevel { get; private set; }

    public static ApprovalLevelBadge Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var ground = EditorLook.Block(parent, "Badge", Color.white);
            var text = Text.Make(ground.transform, "Text", "", Corner.MiddleCenter, Theme.Paper);
            text.wrap = false;
            text.rectTransform.Fill();
            var badge = ground.gameObject.AddComponent<ApprovalLevelBadge>(b => (b.background, b.text) = (ground, text));
            // The lambda reads onClick at each click, so a handler can be set after Make, and a
            // click without one does nothing.
            ground.gameObject.AddComponent<ClickReport>().onClick = () => badge.onClick?.Invoke();
            return badge;
        });

    public void UpdateUI(ApprovalLevel level, bool onlyColor)
    {
        approvalLevel = level;
        gameObject.SetActive(level != ApprovalLevel.Pending);
        // Pending falls into the last arm too, but the badge is hidden then.
        background.color = level switch
        {
            ApprovalLevel.Allowed => constants.allowedColor,
            ApprovalLevel.PartiallyAllowed => constants.mostlyAllowedColor,
            ApprovalLevel.PartiallyDeclined => constants.particallyDeclinedColor,
            _ => constants.declinedColor,
        };
        // Light letters can't be read on yellow.
        text.color = level is ApprovalLevel.PartiallyAllowed or ApprovalLevel.PartiallyDeclined ? Theme.Ink : Theme.Paper;
        text.text = onlyColor ? "" : ZVString.GetEnumValue(level);
        // Measured after the text is set: a text 40 wide gives a badge of 48 by 13, colour alone
        // one of 9 by 9.
        background.rectTransform.SetSize(onlyColor ? Dot : text.preferredWidth + Border, onlyColor ? Dot : Height);
    }
}
