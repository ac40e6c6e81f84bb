namespace Game.Match.WorldHud;

/// <summary>The colours of the health bars of enemies, the local player and the player's team.</summary>
public sealed partial class HealthBarColorPalette : DataAsset
{
    [Field] public HealthBarColor EnemyColor { get; set; } = new();
    [Field] public HealthBarColor PlayerColor { get; set; } = new();
    [Field] public HealthBarColor TeamColor { get; set; } = new();
}
