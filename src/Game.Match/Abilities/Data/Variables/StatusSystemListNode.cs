using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>A list of status systems that steps write and read.</summary>
public sealed partial class StatusSystemListNode : DataNode<List<StatusSystem>>;
