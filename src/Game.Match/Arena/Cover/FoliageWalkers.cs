namespace Game.Match.Arena;

/// <summary>Everyone who may push plants aside at the moment.</summary>
internal sealed class FoliageWalkers
{
    public List<FoliageWalker> All { get; } = [];
}
