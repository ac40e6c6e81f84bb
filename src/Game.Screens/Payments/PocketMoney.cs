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

    private readonly Observable<int> _held = new();

    /// <summary>What the player has left.</summary>
    [Bind]
    public int Left =>
        First + PerDay * Math.Max(0, Today - (PlayerPreferences.FirstDayOfPocketMoney < 0 ? Today : PlayerPreferences.FirstDayOfPocketMoney)) - PlayerPreferences.SpentPocketMoney - _held.Value;

    private int Today => (int)(Clock.Now() / SecondsOfDay);

    /// <summary>How many days the player has to wait for something.</summary>
    public int DaysUntil(int price) => Math.Max(0, (price - Left + PerDay - 1) / PerDay);

    /// <summary>The days count from the first purchase that the player thinks about.</summary>
    public void Begin()
    {
        // A clock that was ahead then would keep him waiting until it is that day.
        if (PlayerPreferences.FirstDayOfPocketMoney < 0 || PlayerPreferences.FirstDayOfPocketMoney > Today)
            PlayerPreferences.FirstDayOfPocketMoney = Today;
    }

    /// <summary>Sets a price aside, so that nobody pays twice with the same money while an order is on its way.</summary>
    public HeldPrice Hold(int price) => new(this, price);

    /// <summary>Money that goes back to the player unless it is spent.</summary>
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
