using Engine;
using Engine.Ui;

namespace Thicket.Views;

/// <summary>Something for sale, with its price.</summary>
internal sealed partial class OfferCard : Button
{
    [Bind] public partial int Price { get; set; }

    /// <summary>The picture of what it is paid with.</summary>
    [Bind] public partial string Currency { get; set; } = "coin";
}
