using Engine;

namespace Game.Match.Flow;

/// <summary>Decides what happens in a kind of match when it starts, when someone dies and when it ends.</summary>
public abstract partial class GameMatchBehaviour : DataAsset;
