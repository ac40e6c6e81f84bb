using System.Numerics;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Platform.Preferences;
using Game.Platform.Texts;

namespace Game.Match.Tutorials;

/// <summary>The places where a lesson is shown.</summary>
public enum LessonPlace
{
    /// <summary>In the lion's speech bubble. Matches without the lion only show the lesson's arrows.</summary>
    Lion,

    /// <summary>In a note above one of the controls.</summary>
    Control,

    /// <summary>In the title of a droppable on the ground.</summary>
    Ground,

    /// <summary>In the news at the top of the screen.</summary>
    News,
}

/// <summary>A text that a player sees during a match at the moment when it is useful.</summary>
/// <remarks>Stores what has happened in the match, so each match needs a copy.</remarks>
public abstract partial class MatchLesson : DataAsset
{
    private const int MatchesOfNewcomer = 10;

    [Field] private float _seconds = 3;

    [Field, TextKey] public string MessageKey { get; private set; } = "";

    /// <summary>The order of lessons that are useful at the same time, the highest priority first.</summary>
    [Field] public int Priority { get; private set; }

    /// <summary>
    /// Whether the lesson interrupts a lesson with a lower priority, which is shown again afterwards. Otherwise it waits until that lesson is
    /// over.
    /// </summary>
    [Field] public bool IsImmediate { get; private set; }

    /// <summary>Whether the lesson is only for newcomers. It is not shown in their very first match, in which the lion explains enough.</summary>
    [Field] public bool IsForNewcomers { get; private set; }

    /// <summary>The number of matches in which the lesson is shown; 0 for all.</summary>
    [Field] public int Matches { get; private set; }

    /// <summary>How often the lesson is shown in one match.</summary>
    [Field] public int TimesInMatch { get; private set; } = 1;

    /// <summary>Whether the player has finished fewer than ten matches.</summary>
    public static bool IsNewcomer => PlayerPreferences.NumberOfMatchesPlayed < MatchesOfNewcomer;

    public abstract LessonPlace Place { get; }

    /// <summary>The name under which the matches with this lesson are counted. Lessons on the same subject share it; empty for no count.</summary>
    public virtual string Subject => "";

    public virtual string Message => Localize(MessageKey);

    /// <summary>Duration in seconds.</summary>
    public virtual float Seconds => _seconds;

    /// <summary>Whether the lesson stays after its duration, as long as it is useful and no other one waits.</summary>
    public virtual bool IsLasting => false;

    /// <summary>Whether the lesson is useful now.</summary>
    public abstract bool IsReadyToShow { get; }

    /// <summary>Whether the lesson still applies. It disappears at once when this becomes false.</summary>
    public virtual bool IsStillTrue => true;

    /// <summary>Seconds between two checks whether the lesson is useful.</summary>
    public virtual float SecondsBetweenLooks => 0;

    /// <summary>Whether arrows belong to the lesson: see <see cref="Targets"/> and <see cref="Way"/>.</summary>
    public virtual bool HasArrows => false;

    /// <summary>The droppables that get arrows during the lesson.</summary>
    public virtual IEnumerable<DroppableController> Targets => [];

    /// <summary>The place to which an arrow leads during the lesson; null for none.</summary>
    public virtual Vector3? Way => null;

    /// <summary>Seconds for which the lesson was shown before it was interrupted.</summary>
    public double SecondsRead { get; set; }

    /// <summary>How often the player has read the lesson in this match.</summary>
    public int TimesTold { get; protected set; }

    /// <summary>How often the lesson has ended before the player had read it, because of another text or because it was no longer true.</summary>
    public int TimesInterrupted { get; set; }

    /// <summary>The time until which the lesson is not shown again, in seconds of the game's time.</summary>
    public double RestsUntil { get; set; }

    /// <summary>Called at the start of a match.</summary>
    public virtual void Setup(SceneObject player, RedZoneHolder redZoneHolder)
    {
    }

    /// <summary>Counts that the player has read the lesson.</summary>
    public void OnTold() => TimesTold++;
}
