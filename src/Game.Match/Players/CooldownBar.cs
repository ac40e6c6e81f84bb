using Engine.Network;

namespace Game.Match.Players;

/// <summary>The bar above a player that shows how long a special or passive still lasts or rests.</summary>
/// <param name="StartTick">The tick at which the bar started.</param>
/// <param name="Seconds">Duration in seconds.</param>
/// <param name="IsFilling">Whether the bar runs full instead of empty.</param>
/// <param name="Red">Red, from 0 to 255; see <see cref="Color"/>.</param>
/// <param name="Green">Green, from 0 to 255.</param>
/// <param name="Blue">Blue, from 0 to 255.</param>
[Wire]
public readonly partial record struct CooldownBar(int StartTick, float Seconds, bool IsFilling = false, byte Red = 0, byte Green = 0, byte Blue = 0)
{
    /// <summary>The colour; null, which is sent as black, for the usual one.</summary>
    public Color? Color
    {
        get => Red + Green + Blue == 0 ? null : new Color32(Red, Green, Blue);
        init
        {
            Color32 color = value.GetValueOrDefault();
            (Red, Green, Blue) = (color.R, color.G, color.B);
        }
    }
}
