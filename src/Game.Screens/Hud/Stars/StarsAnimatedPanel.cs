using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>A row of stars that fill up one after the other. Stars can also come from other rows.</summary>
public sealed partial class StarsAnimatedPanel : UiBehaviour
{
    [Field] private StarsAnimated[] _stars = [];

    /// <summary>The row whose stars move to this one.</summary>
    [Field] public StarsAnimatedPanel? From { get; set; }

    /// <summary>The row of bonus stars, which follow afterwards.</summary>
    [Field] public StarsAnimatedPanel? FromBonus { get; set; }

    /// <summary>Seconds between two stars.</summary>
    [Field] private float _delay = 0.018f;

    private int _filledStars;

    [Field] public ObjectEvent OnAnimateFromOtherPanelCompleted { get; private set; } = new();
    [Field] public ObjectEvent OnAnimateFromBonusPanelCompleted { get; private set; } = new();
    [Field] public ObjectEvent OnAnimateFillInStarsCompleted { get; private set; } = new();

    public IReadOnlyList<StarsAnimated> GetInstantiatedStars => _stars;

    /// <summary>The number of stars in the other row for which there is space in this one.</summary>
    private int Coming => From.Exists() ? Math.Min(From._filledStars, _stars.Length - _filledStars) : 0;

    private bool HasBonus => FromBonus.Exists() && FromBonus._filledStars > 0;

    public void Setup(int filledStars, bool startFilled, bool showEmptySlots)
    {
        _filledStars = Math.Clamp(filledStars, 0, _stars.Length);
        for (var i = 0; startFilled && i < _stars.Length; i++)
        {
            _stars[i].SceneObject.SetActive(i < _filledStars || showEmptySlots);
            _stars[i].SetFilled();
            if (i >= _filledStars)
                _stars[i].SetAlpha(0);
        }
    }

    public void DoFillInStarsAnim(float delay)
    {
        for (var i = 0; i < _filledStars; i++)
            _stars[i].DoFillAnim(_delay * i + delay, i == _filledStars - 1 ? OnAnimateFillInStarsCompleted.Invoke : null);

        if (_filledStars == 0)
            OnAnimateFillInStarsCompleted.Invoke();
    }

    public void AnimateFromOtherPanel() => Take(From, _filledStars, Coming, extraSteps: 0, useTranslateX: false, () =>
    {
        OnAnimateFromOtherPanelCompleted.Invoke();
        if (!HasBonus)
            OnAnimateFillInStarsCompleted.Invoke();
    });

    public void AnimateFromBonusPanel()
    {
        var first = _filledStars + Coming;
        var count = HasBonus ? Math.Min(FromBonus!._filledStars, _stars.Length - first) : 0;
        Take(FromBonus, first, count, extraSteps: 1, useTranslateX: true, () =>
        {
            OnAnimateFromBonusPanelCompleted.Invoke();
            OnAnimateFillInStarsCompleted.Invoke();
        });
    }

    private void Take(StarsAnimatedPanel? from, int first, int count, int extraSteps, bool useTranslateX, Action completed)
    {
        for (var i = 0; i < count; i++)
            _stars[first + i].DoComeFrom(from!._stars[i], _delay * (first + i + extraSteps), i == count - 1 ? completed : null, useTranslateX);

        if (count <= 0)
            completed();
    }
}

/// <summary>The stars on the battle button. They are covered while all slots for chests are full.</summary>
public sealed partial class StarsButtonContainer : UiBehaviour
{
    [Part] private StarsAnimatedPanel _starsAnimatedPanel = null!;
    [Part] private SceneObject _chestsSlotsFullOverlay = null!;

    /// <summary>The player's stars towards the next chest.</summary>
    [Bind] public partial int Stars { get; set; } = -1;

    /// <summary>Whether all slots for chests are full.</summary>
    [Bind] public partial bool IsLocked { get; set; }

    public void Setup(int filledStars, bool startFilled, bool isLocked)
    {
        _starsAnimatedPanel.Setup(filledStars, startFilled, showEmptySlots: true);
        _chestsSlotsFullOverlay.SetActive(isLocked);
    }

    partial void OnStarsChanged() => Setup(Stars, startFilled: true, IsLocked);
    partial void OnIsLockedChanged() => Setup(Math.Max(0, Stars), startFilled: true, IsLocked);
}
