using Engine.Animation;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Plays the timelines of an eagle skin when its animation clips request them: on a victory and for greetings in menus.</summary>
public sealed partial class EagleHorusEvents : GameBehaviour
{
    [Field] private TimelineDirector? _victoryDirector;
    [Field] private TimelineDirector? _reactionDirector;

    /// <summary>Timeline on the eagle itself, which stops on a victory.</summary>
    private TimelineDirector? _mainTimelineDirector;

    protected override void AwakeCallback()
    {
        _mainTimelineDirector = GetComponent<TimelineDirector>();
        var eagle = GetComponent<EagleRenderer>()!;
        eagle.VictoryCallback += OnVictoryCallback;
        eagle.ReactionCallback += OnReactionCallback;
    }

    private void OnVictoryCallback()
    {
        if (_mainTimelineDirector.Exists())
            _mainTimelineDirector.Stop();

        Restart(_victoryDirector);
    }

    private void OnReactionCallback() => Restart(_reactionDirector);

    private static void Restart(TimelineDirector? timeline)
    {
        if (!timeline.Exists())
            return;

        timeline.Stop();
        timeline.Time = 0;
        timeline.Play();
    }
}
