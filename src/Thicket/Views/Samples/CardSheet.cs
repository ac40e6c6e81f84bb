using Engine.Ui;
using Game.Platform.Clock;
using Game.Screens.Promotion;

namespace Thicket.Views;

/// <summary>Gives all cards a remaining time of some hours.</summary>
internal sealed partial class CardSheet : UiBehaviour
{
    protected override void Start()
    {
        foreach (var card in GetComponentsInChildren<CountdownCardView>())
            card.ExpirationTime = AppDateTime.UtcNow + new TimeSpan(0, 5, 12, 8);
    }
}
