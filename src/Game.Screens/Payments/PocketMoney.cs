using Engine.Ui;
using Game.Platform.Clock;
using Game.Platform.Preferences;

namespace Game.Screens.Payments;

/// <summary>The player's play money, which grows a little every day. If it were unlimited, nothing in the game would have a price.</summary>
/// <remarks>Amounts are in hundredths, like prices.</remarks>
public sealed partial class PocketMoney
{
    public const int PerDay = 600;

    private const int StartingMoney = 6000;
    private const int SecondsOfDay = 24 * 60 * 60;

    [Dependency] private partial SafeClock Clock { get; }

    private readonly Observable<int> _held = new();

    /// <summary>The money that the player has left, without prices that are on hold.</summary>
    [Bind]
    public int Left =>
        StartingMoney + PerDay * Math.Max(0, Today - (PlayerPreferences.FirstDayOfPocketMoney < 0 ? Today : PlayerPreferences.FirstDayOfPocketMoney)) - PlayerPreferences.SpentPocketMoney - _held.Value;

    private int Today => (int)(Clock.Now() / SecondsOfDay);

    /// <summary>The number of days until the player can pay a price.</summary>
    public int DaysUntil(int price) => Math.Max(0, (price - Left + PerDay - 1) / PerDay);

    /// <summary>Starts the daily growth, with the first purchase that the player considers.</summary>
    public void Begin()
    {
        // If the clock was ahead on the first day, the money would not grow until that date.
        if (PlayerPreferences.FirstDayOfPocketMoney < 0 || PlayerPreferences.FirstDayOfPocketMoney > Today)
            PlayerPreferences.FirstDayOfPocketMoney = Today;
    }

    /// <summary>Puts a price on hold, so that the player cannot spend the same money twice while an order is pending.</summary>
    public HeldPrice Hold(int price) => new(this, price);

    /// <summary>Money on hold. It goes back to the player unless it is spent.</summary>
    public sealed class HeldPrice : IDisposable
    {
        private readonly PocketMoney _purse;
        private int _price;

        internal HeldPrice(PocketMoney purse, int price)
        {
            (_purse, _price) = (purse, price);
            purse._held.Value += price;
        }

        public void Spend()
        {
            PlayerPreferences.SpentPocketMoney += _price;
            Dispose();
        }

        public void Dispose()
        {
            _purse._held.Value -= _price;
            _price = 0;
        }
    }
}
