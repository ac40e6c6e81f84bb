using Engine.Ui;
using Game.Platform.Clock;
using Game.Platform.Preferences;

namespace Game.Screens.Payments;

/// <summary>The play money of a player, who gets a little more every day. If there were no end to it, nothing in the game would have a price.</summary>
/// <remarks>Amounts are in hundredths, as prices are.</remarks>
public sealed partial class PocketMoney
{
    public const int PerDay = 600;

    private const int First = 6000;
    private const int SecondsOfDay = 24 * 60 * 60;

    [Dependency] private partial SafeClock Clock { get; }

    /// <summary>What the player has left.</summary>
    [Bind] public int Left => First + PerDay * Math.Max(0, Today - (PlayerPreferences.FirstDayOfPocketMoney < 0 ? Today : PlayerPreferences.FirstDayOfPocketMoney)) - PlayerPreferences.SpentPocketMoney;

    private int Today => (int)(Clock.Now() / SecondsOfDay);

    /// <summary>How many days the player has to wait for something.</summary>
    public int DaysUntil(int price) => Math.Max(0, (price - Left + PerDay - 1) / PerDay);

    /// <summary>The days count from the first purchase that the player thinks about.</summary>
    public void Begin()
    {
        if (PlayerPreferences.FirstDayOfPocketMoney < 0)
            PlayerPreferences.FirstDayOfPocketMoney = Today;
    }

    public void Spend(int price) => PlayerPreferences.SpentPocketMoney += price;
}
