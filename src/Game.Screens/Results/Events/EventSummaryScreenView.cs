using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.Results;

/// <summary>Counts what a match has brought for the special event, and then shows what that leads to.</summary>
public sealed partial class EventSummaryScreenView : CanvasView
{
    private const float SecondsBetweenSteps = 0.3f;

    /// <summary>So long the player can look at the tasks once all of them are there.</summary>
    private const float SecondsToRead = 1.2f;

    [Part] private CanvasGroup _progress = null!;
    [Part] private CanvasGroup _taskPanel = null!;
    [Part] private CanvasGroup _prizes = null!;
    [Part] private CanvasGroup _navigation = null!;
    [Part] private EventSummaryTaskListView _tasks = null!;

    /// <param name="hasPrizes">Something takes the place of the tasks once they were seen.</param>
    public void Present(bool hasPrizes)
    {
        SoundsManager.SetState("Combat", "None");
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        foreach (var section in (CanvasGroup[])[_progress, _taskPanel, _prizes, _navigation])
            section.Alpha = 0;

        StartRoutine(Celebrate(hasPrizes));
    }

    private IEnumerator<Wait> Celebrate(bool hasPrizes)
    {
        foreach (var section in (CanvasGroup[])[_progress, _taskPanel])
        {
            yield return Engine.Wait.Seconds(SecondsBetweenSteps);
            section.Enter();
        }

        yield return Engine.Wait.Seconds(SecondsBetweenSteps);
        var seconds = _tasks.PlayAnimations();
        yield return Engine.Wait.Seconds(SecondsBetweenSteps);
        _navigation.Enter();
        if (!hasPrizes)
            yield break;

        yield return Engine.Wait.Seconds(seconds - SecondsBetweenSteps + SecondsToRead);
        _taskPanel.TweenFade(0, SecondsBetweenSteps);
        yield return Engine.Wait.Seconds(SecondsBetweenSteps);
        _prizes.Enter();
    }
}
