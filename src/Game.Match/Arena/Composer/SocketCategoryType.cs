namespace Game.Match.Arena;

/// <summary>Says what kind of place a socket is: a landmark, a way's end.</summary>
public sealed partial class SocketCategoryType : DataAsset;

/// <summary>Tells sockets of one kind apart.</summary>
public sealed partial class SocketVariationType : DataAsset;

/// <summary>Says what kind of thing a prop is.</summary>
public sealed partial class PropType : DataAsset;
