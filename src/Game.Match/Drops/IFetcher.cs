using Game.Match.Players;

namespace Game.Match.Drops;

/// <summary>A minion that fetches items for its owner.</summary>
public interface IFetcher
{
    DroppableController? DroppableTarget { get; }
}

/// <summary>A player with minions that can fetch items.</summary>
public interface IFetcherOwner
{
    bool Owns(PlayerController creature);
}
