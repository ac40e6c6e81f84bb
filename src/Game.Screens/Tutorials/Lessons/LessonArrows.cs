/*
 * Passes the lesson's targets and way to two pointers, each on its own timer because Follow runs
 * in each frame. The pointers are created when first needed.
 */
using Game.Match.Tutorials;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Arrows for the lion's lessons: over things on the ground, and towards a place.</summary>
internal sealed partial class LessonArrows(GameplayView view) : IDisposable
{
    private const double SecondsBetweenTargets = 0.3;
    private const double SecondsBetweenWays = 0.05;

    private DropPointers? _targets;
    private WayPointer? _way;
    private MatchLesson? _lesson;
    private double _nextTargets;
    private double _nextWay;

    /// <summary>Updates the arrows for a lesson. Call it in each frame.</summary>
    public void Follow(MatchLesson? lesson)
    {
        // The first call without a lesson still goes on, to clear the old arrows; later ones
        // return here.
        if (!lesson.Exists() && !_lesson.Exists())
            return;

        var now = Runtime.Current.Time.Now;
        // Makes both timers due at once, so old targets do not stay for up to 0.3 seconds.
        if (lesson != _lesson)
            (_lesson, _nextTargets, _nextWay) = (lesson, now, now);

        if (now >= _nextTargets)
        {
            _nextTargets = now + SecondsBetweenTargets;
            _targets ??= new DropPointers(view, isLionAbove: true);
            _targets.PointAt(lesson.Exists() ? lesson.Targets : []);
        }

        if (now >= _nextWay)
        {
            _nextWay = now + SecondsBetweenWays;
            var place = lesson.Exists() ? lesson.Way : null;
            if (place != null)
                _way ??= new WayPointer(view);

            // A null place still reaches an existing pointer, but does not create one.
            _way?.LeadTo(place);
        }
    }

    public void Dispose()
    {
        _targets?.PointAt([]);
        _way?.Dispose();
    }
}
