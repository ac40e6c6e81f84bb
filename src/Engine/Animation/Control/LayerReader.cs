using System.Numerics;

namespace Engine.Animation;

/// <summary>Reads a layer of an animator controller with its states and the ways between them.</summary>
internal sealed class LayerReader(ContentReader reader, AnimatorParameter[] parameters)
{
    private readonly List<(AnimatorState? From, ContentElement Element)> _ways = [];

    public AnimatorLayer Read(ContentElement element)
    {
        var layer = new AnimatorLayer(element.Take("name") ?? "")
        {
            Weight = reader.Read(element, "weight", 1f),
            Mode = reader.Read(element, "mode", LayerMode.Override),
            Mask = Words(element.Take("bones")),
        };
        layer.States = [.. element.TakeChildren("State").Select(child => ReadState(layer, child))];
        foreach (var way in element.TakeChildren("Go"))
            _ways.Add((null, way));

        var read = _ways.ConvertAll(way => (way.From, Transition: ReadTransition(layer, way.Element)));
        layer.FromAny = [.. read.Where(static way => way.From == null && way.Transition != null).Select(static way => way.Transition!)];
        foreach (var state in layer.States)
            state.Transitions = [.. read.Where(way => way.From == state && way.Transition != null).Select(static way => way.Transition!)];

        return layer;
    }

    private AnimatorState ReadState(AnimatorLayer layer, ContentElement element)
    {
        var state = new AnimatorState(layer.Name, element.Take("name") ?? "")
        {
            Speed = reader.Read(element, "speed", 1f),
            SpeedParameter = FindParameter(element, "speedBy"),
            BlendX = FindParameter(element, "blend"),
            BlendY = FindParameter(element, "blendY"),
        };
        state.Clips = element.Peek("clip") != null
            ? [.. ReadClip(element, "clip")]
            : [.. element.TakeChildren("Clip").SelectMany(child => ReadClip(child, "use"))];
        foreach (var way in element.TakeChildren("Go"))
            _ways.Add((state, way));

        state.Behaviours = [.. element.Children.Where(static child => !child.IsTaken).Select(ReadBehaviour).OfType<AnimatorStateBehaviour>()];
        return state;
    }

    private IEnumerable<BlendPoint> ReadClip(ContentElement element, string attribute)
    {
        if (reader.Read<AnimationClip>(element, attribute) is not { } clip)
            return [];

        var place = element.Take("at") is not { } at ? Vector2.Zero
            : ValueText.TryRead(typeof(float), at, out var x) ? new Vector2((float)x!, 0)
            : ValueText.TryRead(typeof(Vector2), at, out var both) ? (Vector2)both!
            : new Vector2(float.NaN);
        if (float.IsNaN(place.X))
            reader.Report(element.Line, $"\"{element.Peek("at")}\" is no place of a blend: write one number or two.");

        return [new BlendPoint(clip) { At = place, Speed = attribute == "use" ? reader.Read(element, "speed", 1f) : 1 }];
    }

    private AnimatorTransition? ReadTransition(AnimatorLayer layer, ContentElement element)
    {
        var target = element.Take("to");
        if (Array.Find(layer.States, state => state.Name == target) is not { } found)
        {
            reader.Report(element.Line, $"The layer {layer.Name} has no state \"{target}\".");
            return null;
        }

        var conditions = new List<AnimatorCondition>();
        foreach (var word in Words(element.Take("when")))
        {
            if (AnimatorCondition.Parse(word, parameters) is { } condition)
                conditions.Add(condition);
            else
                reader.Report(element.Line, $"\"{word}\" is no condition on a parameter of this controller.");
        }

        var exit = reader.Read<float?>(element, "after");
        if (conditions.Count == 0 && exit == null)
            reader.Report(element.Line, "Say when to go, or after how much of the state.");

        return new AnimatorTransition(found)
        {
            Conditions = [.. conditions],
            ExitTime = exit,
            Fade = reader.Read(element, "fade", 0.1f),
            Offset = reader.Read(element, "offset", 0f),
        };
    }

    private AnimatorStateBehaviour? ReadBehaviour(ContentElement element)
    {
        element.IsTaken = true;
        if (reader.FindType(element, static type => typeof(AnimatorStateBehaviour).IsAssignableFrom(type.Type), "a state behaviour") is not { } type)
            return null;

        var behaviour = (AnimatorStateBehaviour)type.Create!();
        reader.ReadFields(behaviour, type, element);
        return behaviour;
    }

    private int FindParameter(ContentElement element, string attribute)
    {
        if (element.TakeAttribute(attribute) is not { } named)
            return -1;

        var index = Array.FindIndex(parameters, parameter => parameter.Name == named.Value);
        if (index < 0)
            reader.Report(named.Line, $"There is no parameter \"{named.Value}\".");

        return index;
    }

    private static string[] Words(string? text) => text?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
