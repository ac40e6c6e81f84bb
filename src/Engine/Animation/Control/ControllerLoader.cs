/*
 * Turns content elements into animator controllers or clip overrides. An override needs a
 * controller and collects pairs of clips. A controller starts from the parameters and layers of
 * its optional basis, then adds its own parameters, and only then reads layers through
 * LayerReader, because states and conditions look parameters up by index. Problems in the content
 * go to the reader as reports.
 */
using System.Numerics;

namespace Engine.Animation;

/// <summary>Loads animator controllers, and overrides that replace clips of a controller for one model.</summary>
[ContentLoader("AnimatorController", "AnimatorOverride")]
internal sealed class ControllerLoader : IElementLoader
{
    public EngineObject? Load(ContentElement element, ContentReader reader) =>
        element.Name == "AnimatorOverride" ? LoadOverride(element, reader) : LoadController(element, reader);

    /// <summary>
    /// Reads the pairs before it looks for the controller, so mistakes in them are reported even
    /// when the result is null.
    /// </summary>
    private static AnimatorOverride? LoadOverride(ContentElement element, ContentReader reader)
    {
        var clips = new Dictionary<AnimationClip, AnimationClip>();
        foreach (var child in element.TakeChildren("Clip"))
        {
            // A pair counts only if both clips are read; otherwise it is reported and the other
            // pairs remain. If two elements replace the same clip, the last one wins.
            if (reader.Read<AnimationClip>(child, "of") is { } original && reader.Read<AnimationClip>(child, "use") is { } own)
                clips[original] = own;
            else
                reader.Report(child.Line, "Say which clip to replace and by which: of=\"@Run\" use=\"@HeavyRun\".");
        }

        if (reader.Read<AnimatorController>(element, "controller") is { } plan)
            return new AnimatorOverride(plan, clips);

        reader.Report(element.Line, "Name the controller whose clips are replaced.");
        return null;
    }

    /// <summary>
    /// Reads a controller. If it is based on another controller, it changes the layers and states that it names, and adds new layers and states.
    /// </summary>
    private static AnimatorController LoadController(ContentElement element, ContentReader reader)
    {
        var basis = reader.Read<AnimatorController>(element, "controller");
        // Inherited parameters must stay in front, because inherited states and conditions refer
        // to them by index: after three inherited ones, the first new one gets index 3.
        var parameters = new List<AnimatorParameter>(basis.Exists() ? basis.Parameters : []);
        foreach (var type in Enum.GetValues<AnimatorParameterType>())
        {
            foreach (var child in element.TakeChildren(type.ToString()))
                parameters.Add(new AnimatorParameter(child.Take("name") ?? "", type, reader.Read(child, "value", 0f)));
        }

        var layers = new List<AnimatorLayer>(basis.Exists() ? basis.Layers : []);
        foreach (var child in element.TakeChildren("Layer"))
        {
            var place = layers.FindIndex(layer => layer.Name == child.Peek("name"));
            // Needs a new LayerReader for each layer, since it gathers transitions in a list that
            // is not emptied.
            var layer = new LayerReader(reader, [.. parameters]).Read(child, place < 0 ? null : layers[place]);
            if (place < 0)
                layers.Add(layer);
            else
                layers[place] = layer;
        }

        var made = new AnimatorController { Parameters = [.. parameters], Layers = [.. layers] };
        return basis is AnimatorOverride dressed ? dressed.On(made) : made;
    }
}
