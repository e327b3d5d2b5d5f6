/*
 * Holds the choice between one and two players for a level, and carries out the start of that
 * level. Show has to run first, since it decides whether the mode can be changed; ChangePlayMode
 * then flips the choice. Both go through Choose, which keeps singlePlayerChosen, GC.twoPlayerMode
 * and the sprites of the row in step. PlayLevel uses the choice to pick the file, turns input off,
 * and lets ComeCloser run beside the fade of the preview song. The end of that fade, and not that
 * of the zoom, loads the level.
 */
using System.Numerics;
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Chooses between one and two players, and starts a level: the television comes closer until its picture fills the screen.</summary>
public sealed class LevelLaunch : ZVBase
{
    /// <summary>How the start row looks for one or for two players.</summary>
    public readonly record struct StartButtonSprite(
        Sprite backgroundDefault,
        Sprite backgroundSelected,
        Sprite backgroundPressed,
        Sprite hand
    );

    private const string Texts = "customLevelSelect.";
    private const float ArrowX = 43;
    private const float LeftArrowX = -42;
    private const float NudgeSeconds = 0.15f;
    private const float AwayX = -227;
    private const float ZoomSeconds = 0.8f;
    private const float Zoom = 3;

    public StartButtonSprite start1P;
    public StartButtonSprite start2P;
    public LevelDetailOption startOption = null!;
    public Image handAnimation = null!;
    public Image startLeftArrow = null!;
    public Image startRightArrow = null!;
    public Image previewCover = null!;
    public RectTransform previewContainer = null!;

    public bool singlePlayerChosen { get; private set; } = true;
    public bool canChangePlayMode { get; private set; }

    public string PlayerModeText => ZVString.Get(singlePlayerChosen ? "narration.onePlayerMode" : "narration.twoPlayerMode");

    /// <summary>Prepares the row for a level.</summary>
    public void Show(LevelPlayMode playMode)
    {
        canChangePlayMode = playMode == LevelPlayMode.BothModes;
        startLeftArrow.gameObject.SetActive(canChangePlayMode);
        startRightArrow.gameObject.SetActive(canChangePlayMode);
        // A level for both modes begins with one player; TwoPlayerOnly is the one mode that begins
        // with two.
        Choose(singlePlayer: playMode != LevelPlayMode.TwoPlayerOnly);
    }

    /// <summary>
    /// Flips the choice whichever way was pressed, as there are but two; isRightPressed decides
    /// which arrow is nudged. canChangePlayMode isn't asked here, so that is up to the caller.
    /// </summary>
    public void ChangePlayMode(bool isRightPressed)
    {
        Choose(!singlePlayerChosen);
        startOption.backgroundImage.sprite = startOption.selectedBackgroundSprite;
        if (singlePlayerChosen)
            cls.CLSPlaySound("sndTwoPlayersDeactivate");
        else
        {
            cls.CLSPlaySound("sndTwoPlayersActivateL", pan: GC.PanP1);
            cls.CLSPlaySound("sndTwoPlayersActivateR", pan: GC.PanP2);
        }
        // The right arrow goes from 43 to 45 and back, the left one from -42 to -44. An arrow
        // caught in the middle of a nudge is put back to its rest first, so quick presses all look
        // alike.
        var (arrow, rest, push) = isRightPressed ? (startRightArrow, ArrowX, 2) : (startLeftArrow, LeftArrowX, -2);
        var place = arrow.rectTransform;
        Tweens.Kill(place);
        place.anchoredX = rest;
        place.TweenAnchoredX(
            rest + push,
            NudgeSeconds,
            BrowserTween.With(Ease.InExpo, then: () => place.TweenAnchoredX(rest, NudgeSeconds, BrowserTween.With(Ease.OutExpo)))
        );
    }

    /// <summary>Starts the current level, or says why it cannot be played.</summary>
    public void PlayLevel(CustomLevelData level)
    {
        if (level.settings.version > ZVEditorConstants.CurrentVersion)
        {
            cls.detail.Tell(ZVString.Get(Texts + "playVersionError"));
            return;
        }
        // The name is what the player reads if the file is missing, and levelPath is what gets
        // opened. They part ways when a separate file for two players is used.
        var name = level.mainZVLevelFilePath;
        var levelPath = name;
        // The separate file counts where the player had a choice and took two players. A level for
        // two players alone is played from its main file, and so is one whose separate name is
        // empty.
        if (
            !level.isLegacyLevel
            && !singlePlayerChosen
            && canChangePlayMode
            && level.settings.separate2PLevelFilename is { Length: > 0 } file
        )
        {
            // The name comes from the level's file, so it may not lead out of the level's folder.
            name = file;
            levelPath = LevelFiles.Find(level.path, file);
            Log.Info("Using separate 2p level at: " + levelPath);
        }
        if (!File.Exists(levelPath))
        {
            Log.Info("ZVLevel was not found using path: " + name);
            cls.detail.Tell($"{ZVString.Get(Texts + "playLevelNotFoundError")}\n{name}");
            return;
        }
        cls.CLSPlaySound("sndMenuSelect");
        cls.CanReceiveInput = false;
        scnCLS.CachedData.SaveData();
        // The hash known so far is set at once, so that there is one before the reading below has
        // ended and replaced it.
        scnBase.CurrentLevelHash = level.Hash;
        // An author can edit the level in another window, and the rank belongs to its new name.
        cls.StartRoutine(DesktopLevelLoader.ReadAgain(level, static edited => scnBase.CurrentLevelHash = edited.Hash));
        cls.detail.mascot.ChangeChickenAnimation(ChickenAnimName.Ok);
        cls.detail.ChangeContentHeight(0);
        ComeCloser();
        cls.previewSongPlayer.StartingLevel = true;
        // These 1.6 seconds are the length of the whole start: the set stops growing after 0.32 +
        // 1.28 = 1.6 seconds, and the picture is covered after 0.96 + 0.32 = 1.28. A shorter fade
        // would cut the zoom off.
        cls.previewSongPlayer.audioSource.DOFade(
            0,
            1.6f,
            BrowserTween.With(
                Ease.InCirc,
                then: () =>
                {
                    scnGame.levelSpeed = cls.detail.speed.GetCurrentLevelSpeed();
                    scnBase.GoToLevelWithExternalPath(levelPath);
                }
            )
        );
    }

    private void Choose(bool singlePlayer)
    {
        singlePlayerChosen = singlePlayer;
        GC.twoPlayerMode = !singlePlayer;
        var look = singlePlayer ? start1P : start2P;
        startOption.defaultBackgroundSprite = look.backgroundDefault;
        startOption.selectedBackgroundSprite = look.backgroundSelected;
        startOption.pressedBackgroundSprite = look.backgroundPressed;
        handAnimation.sprite = look.hand;
    }

    private void ComeCloser()
    {
        var hints = cls.infoPanel.rect;
        hints.TweenAnchoredY(-hints.height, 0.6f, BrowserTween.With(Ease.OutExpo));
        cls.search.MoveAway();
        foreach (var syringe in cls.carousel.visibleLevels)
        {
            // A move that is still running would pull against the tweens below.
            syringe.StopMove();
            // Worked out before the first tween, so that both steps of the current level measure
            // from the same place: from 0 it goes to -34 and then to -227, not to -261.
            var away = syringe.rect.anchoredX + AwayX;
            if (syringe != cls.carousel.CurrentLevel)
                syringe.rect.TweenAnchoredX(away, 0.6f, BrowserTween.With(Ease.OutQuart));
            else
                syringe.rect.TweenAnchoredX(
                    syringe.rect.anchoredX - 34,
                    0.4f,
                    BrowserTween.With(
                        Ease.InOutCubic,
                        then: () => syringe.rect.TweenAnchoredX(away, ZoomSeconds, BrowserTween.With(Ease.OutExpo))
                    )
                );
        }
        var set = cls.detail.rect;
        Tweens.Kill(set);
        // The middle of the picture in the set's own units. Growing by Zoom carries it three times
        // as far from the set's origin, so the target is the opposite of three times this point:
        // (10, 50) with a content height of 20 gives (-30, -90).
        var picture = set.InverseTransformPoint(previewContainer.TransformPoint(new(previewContainer.rect.center, 0)));
        // The list of options still slides back, so the picture is lower than it will be.
        var target = new Vector2(-picture.X, -(picture.Y - cls.detail.ContentHeight)) * Zoom;
        set.TweenAnchoredPosition(
            new(set.anchoredX - 30, 0),
            0.4f,
            BrowserTween.With(Ease.InOutCubic, then: () => set.TweenAnchoredPosition(target, ZoomSeconds, BrowserTween.With(Ease.OutQuad)))
        );
        set.TweenScale(Zoom, 1.28f, BrowserTween.With(Ease.InOutQuad, delay: 0.32f));
        var dark = BrowserTween.With(Ease.InCirc, delay: 0.96f);
        previewCover.TweenAlpha(1, 0.32f, dark);
        // It lies half on the picture.
        cls.detail.difficultySign.TweenAlpha(0, 0.32f, dark);
    }
}
