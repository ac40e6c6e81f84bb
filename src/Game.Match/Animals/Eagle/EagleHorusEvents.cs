using Engine.Animation;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Plays the timelines of an eagle's skin when its clips say so: as it wins, and as it greets in menus.</summary>
public sealed partial class EagleHorusEvents : GameBehaviour
{
    [Field] private TimelineDirector? _victoryDirector;
    [Field] private TimelineDirector? _reactionDirector;

    /// <summary>The timeline on the eagle itself, which ends when it wins.</summary>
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
