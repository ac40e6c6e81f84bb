using Engine.Input;

namespace Game.Match.Drops;

/// <summary>What swaps a weapon for the one at the player's feet.</summary>
public static class ExchangeKey
{
    /// <summary>Its name on what the player holds; none for fingers, which tap the arrows at the weapon.</summary>
    public static string? NameOn(InputState devices) => devices.IsGamepadUsed ? "↓" : devices.IsMouseUsed ? devices.NameOf(Key.E) : null;
}
