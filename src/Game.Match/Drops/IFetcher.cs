using Game.Match.Players;

namespace Game.Match.Drops;

/// <summary>A creature that fetches things for its owner.</summary>
public interface IFetcher
{
    DroppableController? DroppableTarget { get; }
}

/// <summary>A player who has such a creature.</summary>
public interface IFetcherOwner
{
    bool Owns(PlayerController creature);
}
