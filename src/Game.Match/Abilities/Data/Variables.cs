using System.Numerics;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Status;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

// Variables that steps write and read. Each run starts with null, 0 or false.

public sealed partial class IntNode : DataNode<int>;
public sealed partial class UnsignedIntNode : DataNode<uint>;
public sealed partial class ShortNode : DataNode<short>;
public sealed partial class ByteNode : DataNode<byte>;
public sealed partial class FloatNode : DataNode<float>;
public sealed partial class BoolNode : DataNode<bool>;
public sealed partial class StringNode : DataNode<string>;
public sealed partial class Vector3Node : DataNode<Vector3>;
public sealed partial class BiomeTypeNode : DataNode<BiomeType>;
public sealed partial class SoundTypeNode : DataNode<SoundType>;
public sealed partial class SceneObjectNode : DataNode<SceneObject>;
public sealed partial class TransformNode : DataNode<Transform>;
public sealed partial class HashSetIntNode : DataNode<HashSet<int>>;
public sealed partial class IntegerList : DataNode<List<int>>;
public sealed partial class ColliderListNode : DataNode<List<Collider>>;
public sealed partial class StatusSystemListNode : DataNode<List<StatusSystem>>;
public sealed partial class StatusBehaviourInstance : DataNode<IStatusBehaviourInstance>;
public sealed partial class StatusBehaviourInstanceList : DataNode<List<IStatusBehaviourInstance>>;
public sealed partial class StatusParametersNode : DataNode<ProjectileStatusParameters>;
public sealed partial class PooledSceneObjectInfoNode : DataNode<PooledSceneObjectInfo>;
