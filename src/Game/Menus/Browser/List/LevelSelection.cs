using System.Numerics;

namespace Zomvara;

/// <summary>Lets the current bed roll to the television when its level is selected, and back to the wheel.</summary>
public sealed class LevelSelection(scnCLS browser)
{
    /// <summary>Then the bed has reached the television. Whoever knows the menu presses again soon after.</summary>
    private const double ToggleLevelSelectionDuration = 0.4;
    private const float AsideX = -60;
    private const float TowardsDetailX = 26;
    private const float BumpX = 15;
    private const float BumpSeconds = 0.3f;
    private const float AsideSeconds = 0.6f;
    private const float SecondsLaterForEachPlace = 0.05f;
    private const float RollOvershoot = 6;
    private const string Texts = "customLevelSelect.";

    private static readonly AnimationCurve SyringeDetailPushCurve = AnimationCurve.Lines((0, 0), (0.4f, 0.8f), (1, 1));
    private static readonly AnimationCurve SyringeDetailReleaseCurve = AnimationCurve.Lines((0, 0), (0.6f, 0.85f), (1, 1));

    private Routine? running;

    /// <summary>The player has pressed for the current level. It is selected as soon as the television shows it.</summary>
    public bool isWanted;

    /// <summary>The bed has pushed the television.</summary>
    private bool finishedSyringeDetailFirstPartAnim;

    /// <summary>The clicks that bring other beds to the middle.</summary>
    private readonly QuickClicks clicks = new();

    public double secondsUntilNextClick => clicks.secondsUntilNext;

    private LevelDetail detail => browser.detail;

    /// <summary>Selects the current level. One that was never opened is only uncovered.</summary>
    public void SelectLevel()
    {
        isWanted = false;
        running?.Stop();
        running = browser.StartRoutine(Select());
    }

    /// <summary>A click on the current bed, or on the television that shows its level, selects it. A click on another bed brings that one.</summary>
    public void Click(CustomLevelSyringe? bed)
    {
        if (!browser.canReadLibraryKeys)
            return;
        if (browser.SelectedLevel)
            browser.ClickBeside();
        else if (browser.search.Searching)
        {
            browser.search.Confirm();
            if (!browser.search.Searching && bed is not null && bed != browser.carousel.CurrentLevel)
                Bring(bed);
        }
        else if (bed == browser.carousel.CurrentLevel)
            // It may still be under the pointer while it moves to the middle.
            isWanted |= !clicks.goOn;
        else if (bed is not null)
            Bring(bed);
    }

    /// <summary>True if a click beside the beds comes from somebody who goes through the list, and hasn't noticed yet that it has ended.</summary>
    public bool IsBehindEnd()
    {
        if (!clicks.goOn)
            return false;
        clicks.NoteAtSamePlace();
        return true;
    }

    /// <summary>The current level isn't wanted any more, or the search closes. A double press doesn't close the library too.</summary>
    public void TakeBackPress()
    {
        isWanted = false;
        ZVInput.NoteNewMenu();
    }

    /// <param name="deletedLevel">The level is gone, so its bed doesn't return to the wheel.</param>
    public void DeselectLevel(bool deletedLevel)
    {
        running?.Stop();
        ZVInput.NoteNewMenu();
        // The bed of a deleted level is still on its way out, and then input waits for it. Otherwise the next key counts while the menu closes.
        browser.CanReceiveInput = !deletedLevel;
        browser.SelectedLevel = false;
        browser.infoPanel.UpdateShortcutsRow(scnCLS.LibraryDefaultShortcuts);
        // The television comes to rest before the bed pulls it back.
        detail.DeselectLevel();
        MoveLevelsSyringe(selectingLevel: false, moveCurrentSyringe: !deletedLevel);
        if (deletedLevel)
            return;
        Narration.Set(ZVString.Get(Texts + "ward.library"), ElementType.VerticalList, browser.levelsData.Count);
        browser.feed.NarrateCurrentLevel();
    }

    private void Bring(CustomLevelSyringe bed)
    {
        clicks.Note();
        browser.carousel.Bring(bed);
    }

    private IEnumerator<Wait> Select()
    {
        if (browser.carousel.CurrentLevel is not { } syringe)
            yield break;
        if (syringe.isWrapped)
        {
            browser.CanReceiveInput = false;
            Unwrap(syringe);
            yield break;
        }
        browser.WaitForOpening();
        browser.SelectedLevel = true;
        browser.infoPanel.UpdateShortcutsRow(scnCLS.LibraryDetailShortcuts);
        MoveLevelsSyringe(selectingLevel: true, moveCurrentSyringe: true);
        detail.SelectLevel();
        yield return Wait.RealSeconds(ToggleLevelSelectionDuration);
        browser.CanReceiveInput = true;
        detail.description.MoveDescription();
    }

    private void Unwrap(CustomLevelSyringe syringe)
    {
        Persistence.SetCustomLevelRank(syringe.level.Hash, Rank.NotFinished, 1);
        syringe.CurrentRank = Rank.NotFinished;
        syringe.PlayUnwrapAnimation(() =>
        {
            browser.feed.Restart(-1);
            browser.CanReceiveInput = true;
        });
        syringe.ToggleScrolling(scroll: true);
        Narration.Set(ZVString.Get(Texts + "unwrapping"), ElementType.VerticalList, browser.levelsData.Count);
        browser.feed.NarrateCurrentLevel();
    }

    private void MoveLevelsSyringe(bool selectingLevel, bool moveCurrentSyringe)
    {
        var current = browser.carousel.CurrentLevel;
        foreach (var syringe in browser.carousel.visibleLevels)
        {
            var target = syringe.GetPosition();
            if (syringe == current)
            {
                if (moveCurrentSyringe)
                    Roll(syringe, target, selectingLevel);
                continue;
            }
            syringe.StopMove();
            // The beds leave one after the other, beginning beside the current one.
            var places = Math.Abs(syringe.currentPositionIndex - CustomLevelSyringe.Middle);
            syringe.rect.TweenAnchoredPosition(
                selectingLevel ? target with { X = target.X + AsideX } : target,
                AsideSeconds,
                BrowserTween.With(Ease.OutBack, delay: places * SecondsLaterForEachPlace)
            );
        }
    }

    private void Roll(CustomLevelSyringe syringe, Vector2 target, bool toDetail)
    {
        syringe.StopMove();
        if (toDetail)
        {
            finishedSyringeDetailFirstPartAnim = false;
            target.X += TowardsDetailX;
        }
        else if (finishedSyringeDetailFirstPartAnim)
        {
            syringe.ToggleLiquidPressing(pressing: false, deletedLevel: false);
            SyringeDetailMovement(detail.rect, LevelDetail.IdleLevelsPos.X, goingRight: false);
        }
        syringe.rect.TweenAnchoredPosition(
            target,
            BumpSeconds,
            BrowserTween.With(toDetail ? Ease.InBack : Ease.OutBack, RollOvershoot, then: toDetail ? Push : null)
        );

        void Push()
        {
            SyringeDetailMovement(syringe.rect, target.X, goingRight: true);
            SyringeDetailMovement(detail.rect, LevelDetail.IdleLevelsPos.X, goingRight: true);
            syringe.ToggleLiquidPressing(pressing: true, deletedLevel: false);
        }
    }

    private void SyringeDetailMovement(RectTransform rect, float startXPos, bool goingRight)
    {
        finishedSyringeDetailFirstPartAnim = true;
        var back = BrowserTween.With(Ease.Unset) with { curve = SyringeDetailReleaseCurve };
        rect.TweenAnchoredX(
            startXPos + (goingRight ? BumpX : -BumpX),
            0.3f * BumpSeconds,
            BrowserTween.With(Ease.Unset, then: () => rect.TweenAnchoredX(startXPos, 0.7f * BumpSeconds, back)) with
            {
                curve = SyringeDetailPushCurve,
            }
        );
    }
}
