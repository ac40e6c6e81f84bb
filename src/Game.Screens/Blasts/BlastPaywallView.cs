using Engine.Animation;
using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Blasts;

/// <summary>The curtain in front of the ducks, until the player has paid for the board.</summary>
public sealed partial class BlastPaywallView : UiBehaviour
{
    [Part] private TimelineDirector _curtain = null!;
    [Field] private Timeline _opening = null!;
    [Field] private Timeline _closing = null!;

    private bool _isOpen;

    /// <summary>Price of the board in gems; 0 if it is free.</summary>
    [Bind] public partial int Cost { get; set; }

    /// <summary>The number of picks that come with the board.</summary>
    [Bind] public partial string Picks { get; set; } = "";

    [Bind] public bool IsFree => Cost == 0;

    /// <summary>Whether the curtain is closed. Only then it shows the entry button.</summary>
    [Bind] public partial bool IsClosed { get; private set; } = true;

    /// <summary>Raised when the player taps the entry button.</summary>
    [Field] public ObjectEvent OnEnter { get; private set; } = new();

    /// <summary>Opens or closes the curtain without animation.</summary>
    public void Show(bool isOpen)
    {
        (_isOpen, IsClosed) = (isOpen, !isOpen);
        _curtain.Play(isOpen ? _opening : _closing);
        _curtain.Time = _curtain.Duration;
        _curtain.Evaluate();
        _curtain.Stop();
    }

    /// <summary>Opens or closes the curtain with animation, unless it is in that state already.</summary>
    /// <param name="isLastBoard">Whether the last board has a longer animation.</param>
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
