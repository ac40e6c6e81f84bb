using System.Numerics;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Platform.Texts;

namespace Game.Match.Tutorials;

/// <summary>One thing that a new player is told when it helps.</summary>
public abstract partial class BaseTutorialContextualTip : DataAsset
{
    [Field] private bool _hasMaxAmountOfTips;
    [Field] private float _maxAmountOfTips;

    private int _showedTips;

    [Field, TextKey] public string MessageKey { get; private set; } = "";

    /// <summary>Of several tips that would help, the one with the most is shown.</summary>
    [Field] public int Priority { get; private set; }

    [Field] public bool ShouldHideDialogAfterDelay { get; private set; } = true;

    /// <summary>The tip is shown for a time of its own, in place of that of all tips.</summary>
    [Field] public bool HasHideDialogCustomDelay { get; private set; }

    /// <summary>In seconds.</summary>
    [Field] public float HideDialogCustomDelay { get; private set; } = 2;

    public string Message => Localize(MessageKey);

    /// <summary>The tip would help now, and was not shown too often yet.</summary>
    public bool IsReadyToShow => (!_hasMaxAmountOfTips || _showedTips < _maxAmountOfTips) && IsAvailable;

    /// <summary>What the player is to be pointed at.</summary>
    public virtual IEnumerable<DroppableController> Targets => [];

    /// <summary>Where the player should go.</summary>
    public virtual Vector3? Way => null;

    /// <summary>The tip would help now.</summary>
    protected abstract bool IsAvailable { get; }

    protected SceneObject Player { get; private set; } = null!;

    protected RedZoneHolder RedZoneHolder { get; private set; } = null!;

    /// <summary>Begins a match, in which nothing has been shown yet.</summary>
    public void Setup(SceneObject player, RedZoneHolder redZoneHolder)
    {
        Player = player;
        RedZoneHolder = redZoneHolder;
        _showedTips = 0;
    }

    /// <summary>Counts that the tip is shown.</summary>
    public void StartTip() => _showedTips++;
}
