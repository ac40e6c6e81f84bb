/*
 * Holds the sample assets, records and components that content tests read from files. SampleAsset
 * and SampleShelf are loaded as assets, the steps, ranges and spots are values inside them, and
 * SampleDoor is a component with handlers for its kind of events. SampleGateBuilder shows a loader
 * that turns one element into a scene object with such a door. Counters such as Loads, Opened and
 * Knocks let tests see what was called.
 */
using System.Numerics;

namespace Engine.Tests.Assets;

/// <summary>
/// The values are single bits, so they can be combined: Fire and Earth together are 5.
/// </summary>
[Flags]
internal enum Element { None = 0, Fire = 1, Water = 2, Earth = 4 }

internal interface IOpener
{
    int Opened { get; }
}

/// <summary>An asset with a field of every kind that content files can write.</summary>
internal sealed partial class SampleAsset : DataAsset, IAssetCollection
{
    /// <summary>
    /// Private, so that reading it from a file proves private fields work. Count lets tests see the
    /// value.
    /// </summary>
    [Field] private int _count = 3;
    [Field(Alias = "speed pace")] public float Velocity = 1.5f;
    [Field] public string Title = "";
    [Field] public bool IsOpen;
    /// <summary>
    /// Null means that no limit was written, which differs from a written 0.
    /// </summary>
    [Field] public int? Limit;
    [Field] public Element Elements;
    [Field] public Vector3 Size;
    [Field] public Color Tint = Color.White;
    [Field] public Quaternion Turn = Quaternion.Identity;
    [Field] public LayerMask Layers;
    [Field] public AnimationCurve Curve = AnimationCurve.One;
    [Field] public Gradient? Colors;
    [Field] public int[] Numbers = [];
    [Field] public List<Vector2> Points = [];
    [Field] public OrderedDictionary<Element, float> Prices = [];
    [Field] public Dictionary<string, List<SampleStep>> Plans = [];
    [Field] public SampleStep? Step;
    [Field] public List<SampleStep> Steps = [];
    [Field] public List<SampleTicket> Tickets = [];
    [Field] public SampleRange Range = new();
    [Field] public SampleSpot Spot;
    [Field] public SampleAsset? Friend;
    [Field] public List<SampleAsset> Friends = [];
    [Field] public SampleDoor? DoorTemplate;
    [Field] public SceneObject? Template;
    [Field] public IOpener? Opener;

    public int Count => _count;
    /// <summary>
    /// Counts the calls of OnLoad, so tests can tell one load from several.
    /// </summary>
    public int Loads { get; private set; }

    /// <summary>
    /// Knows one part, the friend. Exists comes first, so the name of a missing or destroyed friend
    /// is not read.
    /// </summary>
    public EngineObject? FindPart(string name) => Friend.Exists() && Friend.Name == name ? Friend : null;

    protected override void OnLoad() => Loads++;
}

/// <summary>An asset whose references load at their first use.</summary>
internal sealed partial class SampleShelf : DataAsset
{
    [Field] public partial SampleAsset? First { get; set; }
    /// <summary>
    /// Partial like First, so its elements are resolved when the array is looked at.
    /// </summary>
    [Field] public partial SampleAsset[] All { get; set; } = [];
    [Field] public SampleSlot Slot = new();
}

internal sealed partial class SampleSlot
{
    /// <summary>
    /// The slot is no asset itself, so this covers a late reference one level below the asset.
    /// </summary>
    [Field] public partial SampleDoor? Door { get; set; }
}

/// <summary>A class with an Id field of its own, which is not the element's id in the file.</summary>
internal sealed partial class SampleTicket
{
    [Field] public int Id;
}

internal abstract partial class SampleStep : IContentRecord
{
    [Field] public SampleStep? Next;
}

internal sealed partial class WaitStep : SampleStep
{
    [Field] public float Seconds;
}

internal sealed partial class CallStep : SampleStep
{
    [Field] public string Call = "";
}

internal sealed partial class SampleRange
{
    [Field] public float Low;
    [Field] public float High = 1;
    /// <summary>
    /// Has to start as null. With new() as its default, each range would create another without
    /// end.
    /// </summary>
    [Field] public SampleRange? Inner;
}

internal partial struct SampleSpot
{
    [Field] public int X;
    [Field] public int Y;
    [Field] public SampleAsset? Owner;
}

internal sealed partial class SampleDoor : Behaviour, IOpener
{
    [Field]
    public float Width
    {
        get;
        // Refuses 0, negative numbers and NaN, since none of them is greater than 0. It throws
        // before storing, so the old width stays. The default of 1 goes straight to the backing
        // field without passing this check.
        set => field = value > 0 ? value : throw new ArgumentException("A door is wider than nothing.");
    } = 1;

    [Field] public ObjectEvent OnOpen = new();
    [Field] public ObjectEvent<int> OnKnock = new();
    [Field] public ObjectEvent<int, SampleDoor?> OnVisit = new();
    [Field] public SampleDoor? Other;
    [Field] public SceneObject? Handle;
    public int Opened { get; private set; }
    public int Knocks { get; private set; }
    public SampleDoor? Visitor { get; private set; }

    [Handler] private void Open() => Opened++;
    [Handler] private void Knock(int times) => Knocks += times;
    /// <summary>
    /// Adds to the same counter as Knock but replaces the visitor, also with null.
    /// </summary>
    [Handler] private void Visit(int times, SampleDoor? from) => (Knocks, Visitor) = (Knocks + times, from);
}

/// <summary>Builds a door on a new scene object.</summary>
[ContentLoader("SampleGate")]
internal sealed class SampleGateBuilder : IElementBuilder
{
    /// <summary>
    /// Creates the object under its parent first, because the door and the children need it, and
    /// then fills both the door and the transform from the same element.
    /// </summary>
    public void Build(ContentElement element, SceneObject parent, ContentReader reader)
    {
        // An element without a name yields an object called "Gate".
        var gate = SceneObject.CreateTemplate(reader.Read(element, "name", "Gate"), parent);
        reader.Identify(element, gate);
        var door = gate.AddComponent<SampleDoor>();
        // The other door is handed to a callback and not returned, so the lines below must not
        // count on door.Other being set.
        reader.Read<SampleDoor>(element, "mirror", other => door.Other = other);
        reader.ReadKnownFields(door, element);
        reader.ReadKnownFields(gate.Transform, element);
        reader.ReadChildren(gate, element);
    }
}

internal abstract partial class SampleBox<T> : Behaviour where T : class
{
    /// <summary>
    /// The derived chest closes T as string, so this field is inherited from a generic base.
    /// </summary>
    [Field] public List<T> Items = [];
}

/// <summary>A component with a private record type and a generic base.</summary>
internal sealed partial class SampleChest : SampleBox<string>
{
    [Field] private Lock _lock = new();
    [Field] private List<Lock> _spares = [];

    /// <summary>
    /// A lock has the code 1 by default, so a new chest without spares gives 1, and two default
    /// spares make it 3.
    /// </summary>
    public int Codes => _lock.Code + _spares.Sum(static spare => spare.Code);

    private sealed partial class Lock
    {
        [Field] private int _code = 1;

        public int Code => _code;
    }
}
