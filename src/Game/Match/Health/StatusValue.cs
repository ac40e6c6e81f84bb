using Engine;

namespace Game.Match.Health;

/// <summary>A number of every player that statuses raise and lower and that the game reads as a modifier.</summary>
public sealed partial class StatusValue : DataAsset
{
    [Field(Alias = "defaultValue")] public float DefaultValue { get; private set; }
}
