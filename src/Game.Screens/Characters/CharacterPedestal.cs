using Engine.Ui;
using Game.Platform.Collections;
using Protos;

namespace Game.Screens.Characters;

/// <summary>The kind of text that a pedestal shows about the animal on it.</summary>
public enum PedestalState
{
    Empty,

    /// <summary>The progress through the trophies of a tier.</summary>
    Mastery,

    /// <summary>Only the number of trophies.</summary>
    Simple,

    /// <summary>The league in which the animal can be found.</summary>
    FoundAt,

    NotFound,
    EarlyAccess,
}

/// <summary>The log that an animal stands on: <c>&lt;CharacterPedestal state="Mastery" trophies="{Trophies}" tierMin="100" tierMax="200"/&gt;</c>.</summary>
public sealed partial class CharacterPedestal : Button
{
    private const float CountSeconds = 1;

    [Field] private PanelLook? _baseLook;
    [Field] private Dictionary<PrestigeTitle, PanelLook> _prestigeLooks = [];

    /// <summary>Pictures for a plain log; one of them is chosen at random.</summary>
    [Field] private List<Sprite> _carvings = [];

    /// <summary>
    /// Smallest fill of the bar before the tier is mastered; the largest is limited as well, so that both ends of the bar stay visible.
    /// </summary>
    [Field] private float _minProgressBarPercentage = 0.06f;

    [Field] private float _maxProgressBarPercentage = 0.94f;

    private Tween _counting;

    /// <summary>Whether a tap opens the animal's road.</summary>
    [Bind] public partial bool IsWay { get; set; }

    /// <summary>Whether the pedestal takes taps. Otherwise they reach the elements behind it.</summary>
    [Bind] public bool CanTap => IsWay && ShowsMastery;

    [Bind] public partial PedestalState State { get; set; }
    [Bind] public partial PrestigeTitle Prestige { get; set; }
    [Bind] public partial int Trophies { get; set; }

    /// <summary>The highest number of trophies that the animal ever had.</summary>
    [Bind] public partial int MaxTrophies { get; set; }

    [Bind] public partial int TierMin { get; set; }
    [Bind] public partial int TierMax { get; set; } = 1;

    /// <summary>The reward at the end of the tier.</summary>
    [Bind] public partial Sprite? Prize { get; set; }

    [Bind] public partial int ToRedeemPrizes { get; set; }

    /// <summary>Whether to show the prize before it is earned.</summary>
    [Bind] public partial bool ForceShowPrize { get; set; }

    /// <summary>The text on the plate, in the player's language.</summary>
    [Bind] public partial string League { get; set; } = "";

    [Bind] public partial bool IsDisabled { get; set; }

    [Bind] public partial Sprite? Carving { get; private set; }

    [Bind] public bool IsMastered => Trophies >= TierMax || ToRedeemPrizes > 0;
    [Bind] public bool HasBegun => IsMastered || Trophies >= TierMin;
    [Bind] public float Progress => IsMastered ? 1 : ShareOf(Trophies);
    [Bind] public float BestProgress => ShareOf(Math.Max(MaxTrophies, Trophies));
    [Bind] public bool HasPrize => ShowsMastery && Prize.Exists() && (ForceShowPrize || ToRedeemPrizes > 0);

    /// <summary>Whether a tap leads to an unclaimed prize.</summary>
    [Bind] public bool CallsForPrize => IsWay && HasPrize && ToRedeemPrizes > 0;

    [Bind] public int PrizesToTell => ToRedeemPrizes > 1 ? ToRedeemPrizes : 0;
    [Bind] public string TrophiesText => ValueTexts.Write(Trophies, format: null);
    [Bind] public bool ShowsMastery => State == PedestalState.Mastery;
    [Bind] public bool ShowsTrophies => State == PedestalState.Simple;
    [Bind] public bool ShowsPlate => State is PedestalState.FoundAt or PedestalState.NotFound or PedestalState.EarlyAccess;
    [Bind] public bool IsBare => Prestige == PrestigeTitle.None && !ShowsMastery && !ShowsPlate;
    [Bind] public PanelLook? Look => _prestigeLooks.GetValueOrDefault(Prestige, _baseLook!);
    [Bind] public Color Tint => IsDisabled ? new Color(0.62f, 0.62f, 0.68f) : Color.White;

    /// <summary>Raised when the won trophies have been counted.</summary>
    public event Action? OnFinishedAnimation;

    public void SetupPedestalMastery(PrestigeTitle prestige, int trophies, int maxTrophies, int tierMin, int tierMax)
    {
        _counting.Kill();
        (State, IsDisabled, Prestige) = (PedestalState.Mastery, false, prestige);
        (Trophies, MaxTrophies, TierMin, TierMax) = (trophies, maxTrophies, tierMin, tierMax);
    }

    public void SetupSimple(int trophies)
    {
        _counting.Kill();
        (State, IsDisabled, Trophies) = (PedestalState.Simple, false, trophies);
    }

    public void SetupEmpty(PrestigeTitle prestige)
    {
        _counting.Kill();
        (State, IsDisabled, Prestige) = (PedestalState.Empty, false, prestige);
    }

    public void SetupNotFoundInfo(string league, PedestalState state, bool disabled)
    {
        _counting.Kill();
        (State, League, IsDisabled, Prestige) = (state, league, disabled, PrestigeTitle.None);
    }

    /// <summary>Counts the won trophies up, and fills the bar with them.</summary>
    public void AddTrophiesAnimation(int trophiesToAdd)
    {
        _counting.Kill(complete: true);
        var total = Trophies + trophiesToAdd;
        var fillsBar = total >= TierMin || IsMastered;
        _counting = Tween.Value(Trophies, total, CountSeconds, value => Trophies = (int)value).Ease(Ease.OutCubic).For(this);

        // Below the tier's first trophy the bar does not move, so there is nothing to wait for.
        if (fillsBar)
            _counting.OnComplete(() => OnFinishedAnimation?.Invoke());
        else
            OnFinishedAnimation?.Invoke();
    }

    protected override void Awake() => Carving = _carvings.Random(Runtime.Current.Random);

    private float ShareOf(int trophies) =>
        Math.Clamp((trophies - TierMin) / (float)Math.Max(TierMax - TierMin, 1), _minProgressBarPercentage, _maxProgressBarPercentage);
}
