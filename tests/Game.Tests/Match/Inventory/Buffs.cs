using Game.Match.Health;

namespace Game.Tests.Match.Inventory;

/// <summary>Status values that the test sets by name.</summary>
public sealed partial class Buffs : StatusSystem
{
    public Dictionary<string, float> Values { get; } = [];

    public override float GetValue(StatusValue statusValue) => Values.GetValueOrDefault(statusValue.Name, statusValue.DefaultValue);
}
