using System.Numerics;

namespace Engine.Animation;

/// <summary>Loads animator controllers, and the sets of clips by which one model differs from them.</summary>
[ContentLoader("AnimatorController", "AnimatorOverride")]
internal sealed class ControllerLoader : IElementLoader
{
    public EngineObject? Load(ContentElement element, ContentReader reader) =>
        element.Name == "AnimatorOverride" ? LoadOverride(element, reader) : LoadController(element, reader);

    private static AnimatorOverride? LoadOverride(ContentElement element, ContentReader reader)
    {
        var clips = new Dictionary<AnimationClip, AnimationClip>();
        foreach (var child in element.TakeChildren("Clip"))
        {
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

    private static AnimatorController LoadController(ContentElement element, ContentReader reader)
    {
        var parameters = new List<AnimatorParameter>();
        foreach (var type in Enum.GetValues<AnimatorParameterType>())
        {
            foreach (var child in element.TakeChildren(type.ToString()))
                parameters.Add(new AnimatorParameter(child.Take("name") ?? "", type, reader.Read(child, "value", 0f)));
        }

        var layers = element.TakeChildren("Layer").ConvertAll(child => new LayerReader(reader, [.. parameters]).Read(child));
        return new AnimatorController { Parameters = [.. parameters], Layers = [.. layers] };
    }
}
