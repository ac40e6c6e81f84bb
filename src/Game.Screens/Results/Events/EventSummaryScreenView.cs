using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.Results;

/// <summary>Counts the event points of a match, and then shows the rewards that they lead to.</summary>
public sealed partial class EventSummaryScreenView : CanvasView
{
    private const float SecondsBetweenSteps = 0.3f;

    /// <summary>Seconds for which the tasks stay once all of them have appeared.</summary>
    private const float SecondsToRead = 1.2f;

    [Part] private CanvasGroup _progress = null!;
    [Part] private CanvasGroup _taskPanel = null!;
    [Part] private CanvasGroup _prizes = null!;
    [Part] private CanvasGroup _navigation = null!;
    [Part] private EventSummaryTaskListView _tasks = null!;

    /// <param name="hasPrizes">Whether rewards replace the tasks after a while.</param>
    public void Present(bool hasPrizes)
    {
        SoundsManager.SetState("Combat", "None");
        SoundsManager.PlayMusic(SoundType.MusicMetagameStart, SoundType.MusicMetagameStop);
        foreach (var section in (CanvasGroup[])[_progress, _taskPanel, _prizes, _navigation])
            section.Hide();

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
