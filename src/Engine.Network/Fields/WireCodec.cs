namespace Engine.Network;

/// <summary>Functions that write and read values of one type; the source generator provides them for synchronised lists and maps.</summary>
public readonly record struct WireCodec<T>(Action<NetworkWriter, T> Write, Func<NetworkReader, T> Read);
