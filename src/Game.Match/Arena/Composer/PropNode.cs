namespace Game.Match.Arena;

/// <summary>Describes a prop for the level editor: its type, and the spawn point from which it came.</summary>
public sealed partial class PropNode : Component
{
    [Field] private PropType? _propType;
    [Field] private SceneObject? _propTemplate;
    [Field] private string _propSpawnGuid = "";

    private PropNodeChangeTracker? _propNodeChangeTracker;

    public PropType? PropType => _propType;
    public SceneObject? PropTemplate => _propTemplate;
    public string PropSpawnGuid => _propSpawnGuid;

    public PropNodeChangeTracker ChangeTracker => _propNodeChangeTracker ??= new PropNodeChangeTracker(this);

    public void UnsetPropSpawnGuid() => _propSpawnGuid = "";
}

/// <summary>Tracks changes of a prop.</summary>
public sealed record PropNodeChangeTracker(PropNode PropNode);

/// <summary>Parent object for props of one type.</summary>
public sealed partial class PropParent : Component
{
    [Field] public PropType? PropType { get; private set; }
}

/// <summary>A place for a prop.</summary>
public sealed partial class PropSpawn : Component
{
    [Field] private string _guid = "";

    [Field] public PropType? PropType { get; set; }
    [Field] public SceneObject? PropTemplate { get; set; }

    public string Guid => _guid;
}
