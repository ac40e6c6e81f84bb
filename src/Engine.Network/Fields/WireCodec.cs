namespace Engine.Network;

/// <summary>Writes and reads values of one type; the compiler supplies it for synchronised lists and maps.</summary>
public readonly record struct WireCodec<T>(Action<NetworkWriter, T> Write, Func<NetworkReader, T> Read);
