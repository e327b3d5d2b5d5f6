namespace Zomvara;

// The infinite mode, as far as it is seen.
public sealed partial class scnRozezoZideruzedori
{
    /// <summary>The last life of an endless run is lost. Its results are shown like those of a good lift, but nobody is happy.</summary>
    private bool isRunOver => isInfiniteMode && infinite.infiniteModeCurrentLives <= 0;

    public void OnEnterInfiniteModeGameplay(bool fromLevelSelect, bool fromIntro)
    {
        if (fromLevelSelect || fromIntro)
            infinite.StartRun();
        if (infinite.hasEarnedExtraLife)
        {
            stage.extraLife.Play();
            infinite.hasEarnedExtraLife = false;
        }
        UpdateInfiniteModeLivesUI();
        infinite.StartRound();
        ResetGameplay(playWhistle: true);
        var round = ZVString.Get("rozezoZideruzedori.round").Replace("[roundNumber]", infinite.currentInfiniteModeRound.ToString());
        // The usual colour of these words is yellow too, so a best round would not stand out from it.
        ShowLevelOnBoard($"<color={(infinite.hasObtainedBestRound ? "#FFFF00" : "#FFF3D9")}>{round}</color>");
        ShowLivesIndicators(maximized: true);
    }

    public void UpdateInfiniteModeLivesUI() => stage.ShowLives(infinite.infiniteModeCurrentLives);

    public void ShowLivesIndicators(bool maximized)
    {
        stage.livesText.gameObject.SetActive(maximized);
        stage.FadeIndicators(stage.livesIndicators, !ShowingScore);
    }

    public void ShowPlayerIndicators(bool maximized)
    {
        stage.ResizePlayers(maximized);
        stage.FadeIndicators(stage.playerIndicators, !ShowingScore);
    }

    private void WinRound(string rank)
    {
        infinite.WinRound(rank, Persistence.GetBestInfiniteRound());
        // At once, because the player may leave in the middle of the best run.
        SaveBestRound();
    }

    /// <summary>The saved round only grows.</summary>
    private void SaveBestRound()
    {
        if (infinite.currentInfiniteModeRound > Persistence.GetBestInfiniteRound())
            Persistence.SetRozezoZideruzedoriBestInfiniteRound(infinite.currentInfiniteModeRound);
    }
}
