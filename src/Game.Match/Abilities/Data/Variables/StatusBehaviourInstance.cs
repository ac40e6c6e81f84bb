using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>An applied status that steps write and read.</summary>
public sealed partial class StatusBehaviourInstance : DataNode<IStatusBehaviourInstance>;
