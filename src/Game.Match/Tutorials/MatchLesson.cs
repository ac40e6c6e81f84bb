using System.Numerics;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Platform.Preferences;
using Game.Platform.Texts;

namespace Game.Match.Tutorials;

/// <summary>Where a player reads a lesson.</summary>
public enum LessonPlace
{
    /// <summary>The lion says it. In matches without him only its arrows are shown.</summary>
    Lion,

    /// <summary>In a note above one of the controls.</summary>
    Control,

    /// <summary>In the title of a thing on the ground.</summary>
    Ground,

    /// <summary>In the news at the top.</summary>
    News,
}

/// <summary>One thing that a player is told during a match, as soon as it helps.</summary>
/// <remarks>It remembers what has happened in the match, so that each match needs a copy.</remarks>
public abstract partial class MatchLesson : DataAsset
{
    private const int MatchesOfNewcomer = 10;

    [Field] private float _seconds = 3;

    [Field, TextKey] public string MessageKey { get; private set; } = "";

    /// <summary>Of several lessons that would help, the one with the highest priority is told first.</summary>
    [Field] public int Priority { get; private set; }

    /// <summary>Interrupts a lesson with a lower priority, which is told again afterwards; others wait until the player has read it.</summary>
    [Field] public bool IsImmediate { get; private set; }

    /// <summary>Comes only while the player is a newcomer, and not in his very first match, in which the lion explains enough.</summary>
    [Field] public bool IsForNewcomers { get; private set; }

    /// <summary>The number of matches in which the player reads it; 0 for all.</summary>
    [Field] public int Matches { get; private set; }

    /// <summary>How often he reads it in one match.</summary>
    [Field] public int TimesInMatch { get; private set; } = 1;

    /// <summary>The player has finished fewer than ten matches.</summary>
    public static bool IsNewcomer => PlayerPreferences.NumberOfMatchesPlayed < MatchesOfNewcomer;

    public abstract LessonPlace Place { get; }

    /// <summary>What the player knows once he has read it; the number of matches is counted by this name. Empty if nobody counts.</summary>
    public virtual string Subject => "";

    public virtual string Message => Localize(MessageKey);

    /// <summary>For how many seconds the player can read it.</summary>
    public virtual float Seconds => _seconds;

    /// <summary>After its seconds the player goes on reading it, as long as it helps and there is nothing else to tell.</summary>
    public virtual bool IsLasting => false;

    /// <summary>It would help now.</summary>
    public abstract bool IsReadyToShow { get; }

    /// <summary>Once it is false, the player stops reading the lesson at once.</summary>
    public virtual bool IsStillTrue => true;

    /// <summary>Seconds between two looks whether it would help.</summary>
    public virtual float SecondsBetweenLooks => 0;

    /// <summary>Things on the ground that arrows point at meanwhile.</summary>
    public virtual IEnumerable<DroppableController> Targets => [];

    /// <summary>The place that an arrow leads to meanwhile.</summary>
    public virtual Vector3? Way => null;

    /// <summary>For so long the player has read it until something interrupted it.</summary>
    public double SecondsRead { get; set; }

    /// <summary>Begins a match.</summary>
    public virtual void Setup(SceneObject player, RedZoneHolder redZoneHolder)
    {
    }

    /// <summary>Runs each time that the player has read it.</summary>
    public virtual void OnTold()
    {
    }
}
