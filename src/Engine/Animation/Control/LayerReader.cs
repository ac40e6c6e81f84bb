/*
 * Builds one layer in two passes, because a transition may lead to a state that stands later in
 * the content. The first pass reads the states and only collects their "Go" elements; the second
 * resolves these against the finished state list. With a basis, states that are not named are
 * copied, named ones take over what they leave out, and inherited transitions are pointed at the
 * new layer's states by name. An instance serves a single layer, as the collected transitions stay
 * in it.
 */
using System.Numerics;

namespace Engine.Animation;

/// <summary>Reads a layer of an animator controller with its states and transitions.</summary>
internal sealed class LayerReader(ContentReader reader, AnimatorParameter[] parameters)
{
    /// <summary>
    /// Transitions waiting for the second pass; a null From marks one that starts from any state.
    /// </summary>
    private readonly List<(AnimatorState? From, ContentElement Element)> _ways = [];

    /// <param name="basis">The layer of another controller that this layer extends.</param>
    public AnimatorLayer Read(ContentElement element, AnimatorLayer? basis = null)
    {
        // An attribute that is present wins over the basis, which wins over the default. A mask is
        // replaced as a whole, not merged, and one without names covers all bones in
        // Animator.MaskOf.
        var layer = new AnimatorLayer(element.Take("name") ?? "")
        {
            Weight = reader.Read(element, "weight", basis?.Weight ?? 1),
            Mode = reader.Read(element, "mode", basis?.Mode ?? LayerMode.Override),
            Mask = element.Take("bones") is { } bones ? Words(bones) : basis?.Mask ?? [],
        };
        var states = new List<AnimatorState>(basis?.States ?? []);
        foreach (var child in element.TakeChildren("State"))
        {
            // Only peeks at the name, because ReadState takes it. A match keeps its place in the
            // list, so the order of inherited states does not change.
            var place = states.FindIndex(state => state.Name == child.Peek("name"));
            var state = ReadState(layer, child, place < 0 ? null : states[place]);
            if (place < 0)
                states.Add(state);
            else
                states[place] = state;
        }

        // Inherited states are copied, because their transitions must lead to the states of this layer.
        layer.States = [.. states.Select(state => basis != null && basis.States.Contains(state) ? Copy(layer, state) : state)];
        foreach (var way in element.TakeChildren("Go"))
            _ways.Add((null, way));

        // Must run after layer.States is set, since ReadTransition searches it for the target.
        var read = _ways.ConvertAll(way => (way.From, Transition: ReadTransition(layer, way.Element)));
        layer.FromAny = [.. read.Where(static way => way.From == null && way.Transition != null).Select(static way => way.Transition!), .. Redirect(layer, basis?.FromAny)];
        foreach (var state in layer.States)
        {
            // Own transitions replace the inherited ones of a state altogether, unlike those from
            // any state, which are put in front of the inherited ones. If a basis state has three
            // and its new version names one, one remains; if it names none, or none with a known
            // target, the three are kept.
            var own = read.Where(way => way.From == state && way.Transition != null).Select(static way => way.Transition!).ToArray();
            state.Transitions = own.Length > 0 ? own : Redirect(layer, basis?.States.FirstOrDefault(other => other.Name == state.Name)?.Transitions);
        }

        return layer;
    }

    /// <summary>
    /// Copies each transition, so the basis keeps its own targets. First finds a match because Read
    /// keeps a state for every name of the basis.
    /// </summary>
    private static AnimatorTransition[] Redirect(AnimatorLayer layer, AnimatorTransition[]? ways) =>
        Array.ConvertAll(ways ?? [], way => way with { Target = layer.States.First(state => state.Name == way.Target.Name) });

    /// <summary>
    /// Leaves out the transitions, which Read assigns once all states are in place.
    /// </summary>
    private static AnimatorState Copy(AnimatorLayer layer, AnimatorState state) => new(layer.Name, state.Name)
    {
        Clips = state.Clips,
        BlendX = state.BlendX,
        BlendY = state.BlendY,
        Speed = state.Speed,
        SpeedParameter = state.SpeedParameter,
        Behaviours = state.Behaviours,
    };

    private AnimatorState ReadState(AnimatorLayer layer, ContentElement element, AnimatorState? basis)
    {
        var state = new AnimatorState(layer.Name, element.Take("name") ?? "")
        {
            Speed = reader.Read(element, "speed", basis?.Speed ?? 1),
            SpeedParameter = FindParameter(element, "speedBy", basis?.SpeedParameter),
        };
        // The attribute is the short form for a single clip; "Clip" children are only read without
        // it.
        state.Clips = element.Peek("clip") != null
            ? [.. ReadClip(element, "clip")]
            : [.. element.TakeChildren("Clip").SelectMany(child => ReadClip(child, "use"))];

        // A state with new clips does not inherit how the old ones were blended.
        var hasClips = state.Clips.Length > 0;
        state.BlendX = FindParameter(element, "blend", hasClips ? null : basis?.BlendX);
        state.BlendY = FindParameter(element, "blendY", hasClips ? null : basis?.BlendY);
        if (!hasClips && basis != null)
            state.Clips = basis.Clips;

        // Targets may not be read yet, so these wait for Read.
        foreach (var way in element.TakeChildren("Go"))
            _ways.Add((state, way));

        // Must follow the reading of "Clip" and "Go", because every child still untaken is read as
        // a behaviour. One or more own behaviours replace all inherited ones.
        AnimatorStateBehaviour[] behaviours = [.. element.Children.Where(static child => !child.IsTaken).Select(ReadBehaviour).OfType<AnimatorStateBehaviour>()];
        state.Behaviours = behaviours.Length > 0 ? behaviours : basis?.Behaviours ?? [];
        return state;
    }

    private IEnumerable<BlendPoint> ReadClip(ContentElement element, string attribute)
    {
        if (reader.Read<AnimationClip>(element, attribute) is not { } clip)
            return [];

        // Without "at" the clip sits at (0, 0). One number, such as 0.5, gives (0.5, 0); text that
        // is neither one number nor two gives NaN, which marks it for the report below.
        var place = element.Take("at") is not { } at ? Vector2.Zero
            : ValueText.TryRead(typeof(float), at, out var x) ? new Vector2((float)x!, 0)
            : ValueText.TryRead(typeof(Vector2), at, out var both) ? (Vector2)both!
            : new Vector2(float.NaN);
        if (float.IsNaN(place.X))
            reader.Report(element.Line, $"\"{element.Peek("at")}\" is no place of a blend: write one number or two.");

        // In the short form the element is the state itself, whose "speed" ReadState has already
        // read as the state's speed, so the clip keeps 1 lest the factor be used twice.
        return [new BlendPoint(clip) { At = place, Speed = attribute == "use" ? reader.Read(element, "speed", 1f) : 1 }];
    }

    /// <summary>
    /// Gives null only for an unknown target, and Read drops such a transition. Other mistakes are
    /// reported, but the transition is still made.
    /// </summary>
    private AnimatorTransition? ReadTransition(AnimatorLayer layer, ContentElement element)
    {
        var target = element.Take("to");
        if (Array.Find(layer.States, state => state.Name == target) is not { } found)
        {
            reader.Report(element.Line, $"The layer {layer.Name} has no state \"{target}\".");
            return null;
        }

        var conditions = new List<AnimatorCondition>();
        // Spaces separate conditions, so a single condition can't contain one. Animator.Meets
        // demands that all of them hold.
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
        // Marked before the type is looked up, so the element counts as read even if no type is
        // found.
        element.IsTaken = true;
        if (reader.FindType(element, static type => typeof(AnimatorStateBehaviour).IsAssignableFrom(type.Type), "a state behaviour") is not { } type)
            return null;

        var behaviour = (AnimatorStateBehaviour)type.Create!();
        reader.ReadFields(behaviour, type, element);
        return behaviour;
    }

    /// <summary>
    /// Gives the index of the named parameter. Without the attribute the inherited index holds,
    /// which stays valid because ControllerLoader puts inherited parameters first; without a basis
    /// it is -1. An unknown name is reported and gives -1, not the inherited index.
    /// </summary>
    private int FindParameter(ContentElement element, string attribute, int? otherwise)
    {
        if (element.TakeAttribute(attribute) is not { } named)
            return otherwise ?? -1;

        var index = Array.FindIndex(parameters, parameter => parameter.Name == named.Value);
        if (index < 0)
            reader.Report(named.Line, $"There is no parameter \"{named.Value}\".");

        return index;
    }

    private static string[] Words(string? text) => text?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
