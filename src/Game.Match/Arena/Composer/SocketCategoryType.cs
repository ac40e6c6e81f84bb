namespace Game.Match.Arena;

/// <summary>Kind of place that a socket represents, such as a landmark or the end of a path.</summary>
public sealed partial class SocketCategoryType : DataAsset;

/// <summary>Distinguishes sockets of the same category.</summary>
public sealed partial class SocketVariationType : DataAsset;

/// <summary>Kind of prop.</summary>
public sealed partial class PropType : DataAsset;
