using Engine;
using Engine.Ui;

namespace Thicket.Views;

/// <summary>A button for a product, with its price.</summary>
internal sealed partial class OfferCard : Button
{
    [Bind] public partial int Price { get; set; }

    /// <summary>The name of the currency's picture.</summary>
    [Bind] public partial string Currency { get; set; } = "coin";
}
