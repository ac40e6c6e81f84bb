using Engine.Ui;

namespace Game.Screens.Promotion;

/// <summary>A card that counts down to the end of what it is about.</summary>
public abstract partial class CountdownCardView : Button
{
    /// <summary>The moment, in the game's own time.</summary>
    [Bind] public partial DateTime ExpirationTime { get; set; }
    [Bind] public bool HasEnd => ExpirationTime != default;

    /// <summary>Raised once when the time is up.</summary>
    [Field] public ObjectEvent OnExpired { get; private set; } = new();

    [Handler] private void Expire() => OnExpired.Invoke();
}

/// <summary>Tells that animals cost less to improve for a while.</summary>
public sealed partial class UpgradeManiaCardView : CountdownCardView
{
    /// <summary>The last second counts as one.</summary>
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
    /// <summary>Such as "x1.5".</summary>
    [Bind] public partial string Multiplier { get; set; } = "";
}

/// <summary>Tells that the loot of chests can be drawn again for nothing.</summary>
public sealed partial class ReRollChestCardView : CountdownCardView;

/// <summary>Tells that the piggy bank is full, and how long it stays so.</summary>
public sealed partial class PiggyBankCardView : CountdownCardView;
