using Engine.Ui;

namespace Game.Screens.Promotion;

/// <summary>Base class of cards with a countdown.</summary>
public abstract partial class CountdownCardView : Button
{
    /// <summary>The end of the countdown, in the game's own time.</summary>
    [Bind] public partial DateTime ExpirationTime { get; set; }
    [Bind] public bool HasEnd => ExpirationTime != default;

    /// <summary>Raised once when the time is up.</summary>
    [Field] public ObjectEvent OnExpired { get; private set; } = new();

    [Handler] private void Expire() => OnExpired.Invoke();
}

/// <summary>Tells that upgrades of animals cost less for a while.</summary>
public sealed partial class UpgradeManiaCardView : CountdownCardView
{
    /// <summary>One second later than the expiration, so that the countdown's last second still shows as one.</summary>
    [Bind] public DateTime Ends => ExpirationTime == default ? default : ExpirationTime.AddSeconds(1);
}

/// <summary>Tells how many crates of an event a player has, and how long it still runs.</summary>
public sealed partial class CrateEventSliderView : CountdownCardView
{
    [Bind] public partial int Collected { get; set; }
    [Bind] public partial int Required { get; set; }

    [Bind] public float Fill => Required < 1 ? 0 : (float)Collected / Required;
    [Bind] public string Label => $"{Collected}/{Required}";
    [Bind] public bool IsComplete => Required > 0 && Collected >= Required;

    public void SetProgress(int collected, int required) => (Collected, Required) = (collected, required);
}

/// <summary>Tells that chests hold more gold for a while.</summary>
public sealed partial class CoinRushCardView : CountdownCardView
{
    /// <summary>The factor as text, such as "x1.5".</summary>
    [Bind] public partial string Multiplier { get; set; } = "";
}

/// <summary>Tells that re-rolls of a chest's rewards are free for a while.</summary>
public sealed partial class ReRollChestCardView : CountdownCardView;

/// <summary>Tells that the piggy bank is full, and how long it stays so.</summary>
public sealed partial class PiggyBankCardView : CountdownCardView;
