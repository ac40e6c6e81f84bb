using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>What a server tells players unasked. It stands as a static field in the interface whose routes it goes with.</summary>
/// <param name="Route">As it is on the wire; a request may have the same one.</param>
public sealed record Push<T>(string Route) where T : IMessage<T>, new();
