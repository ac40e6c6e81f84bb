namespace Game.Match.Arena;

/// <summary>All objects that currently push plants aside.</summary>
internal sealed class FoliageWalkers
{
    public List<FoliageWalker> All { get; } = [];
}
