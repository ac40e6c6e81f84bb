using Engine.Animation;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Blasts;

/// <summary>The curtain before the ducks, until the player has paid for the board.</summary>
public sealed partial class BlastPaywallView : UiBehaviour
{
    [Part] private TimelineDirector _curtain = null!;
    [Field] private Timeline _opening = null!;
    [Field] private Timeline _closing = null!;

    private bool _isOpen;

    /// <summary>In gems; 0 for a board that costs nothing.</summary>
    [Bind] public partial int Cost { get; set; }

    /// <summary>How many picks that brings.</summary>
    [Bind] public partial string Picks { get; set; } = "";

    [Bind] public bool IsFree => Cost == 0;

    /// <summary>The way in shows only on a closed curtain.</summary>
    [Bind] public partial bool IsClosed { get; private set; } = true;

    /// <summary>The player wants to enter.</summary>
    [Field] public ObjectEvent OnEnter { get; private set; } = new();

    /// <summary>Is open or closed, as the player finds it.</summary>
    public void Show(bool isOpen)
    {
        (_isOpen, IsClosed) = (isOpen, !isOpen);
        _curtain.Play(isOpen ? _opening : _closing);
        _curtain.Time = _curtain.Duration;
        _curtain.Evaluate();
        _curtain.Stop();
    }

    /// <summary>Opens or closes before the player's eyes, unless it is so already.</summary>
    /// <param name="isLastBoard">There is more ado about the last one.</param>
    public void Turn(bool isOpen, bool isLastBoard)
    {
        if (_isOpen == isOpen)
            return;

        (_isOpen, IsClosed) = (isOpen, false);
        SoundsManager.Play(!isOpen ? SoundType.BlastPaywallClose : isLastBoard ? SoundType.BlastPaywallGrandPrizeOpen : SoundType.BlastPaywallOpen, SceneObject);
        _curtain.Play(isOpen ? _opening : _closing);
    }

    [Handler] private void Pay() => OnEnter.Invoke();
    [Handler] private void OnCloseAnimationEnd() => IsClosed = !_isOpen;
}
