namespace Game.Match.WorldHud;

/// <summary>Tells enemies, the player and the player's team apart by their health bars.</summary>
public sealed partial class HealthBarColorPalette : DataAsset
{
    [Field] public HealthBarColor EnemyColor { get; set; } = new();
    [Field] public HealthBarColor PlayerColor { get; set; } = new();
    [Field] public HealthBarColor TeamColor { get; set; } = new();
}
