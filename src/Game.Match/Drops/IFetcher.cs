using Game.Match.Players;

namespace Game.Match.Drops;

/// <summary>A minion that fetches items for its owner.</summary>
public interface IFetcher
{
    DroppableController? DroppableTarget { get; }
}

/// <summary>A player with such minions.</summary>
public interface IFetcherOwner
{
    bool Owns(PlayerController creature);
}
