/*
 * Turns what one client presents around a place into a dictionary of text, so that two views can
 * be compared entry by entry. Of walks the trees of all scenes on the viewer's side, and the
 * recursive Describe adds an entry for each aspect of the active components within Radius. The
 * Describe for a component chooses what counts as its look, and the one for a renderer adds
 * material, size and tint. Numbers are rounded and passing effects left out, so that small
 * differences in time do not matter. Looping sounds are added at the end, wherever they come from.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Network;
using Engine.Particles;
using Engine.Physics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Players;

/// <summary>What a client shows and plays around a place, and what is in the way there, without the players who look on: each part by its path, with its looks.</summary>
internal static class Sight
{
    /// <summary>
    /// Measured from the place to the position of each part, not to the edge of its shape.
    /// </summary>
    private const float Radius = 14;

    /// <summary>The names of values that make an animal paler, and how strong they usually are.</summary>
    private static readonly Dictionary<string, float> Strengths = new() { ["_Opacity"] = 1, ["_Concealment"] = 1, ["_EnableGrayScale"] = 0 };

    /// <summary>
    /// Colours that are reported when their fourth component is above 0.1.
    /// </summary>
    private static readonly string[] Colors = ["_MixColor", "_XRayColor"];

    /// <summary>The names of all sounds that go on until somebody stops them.</summary>
    private static readonly Lazy<string[]> Loops = new(static () =>
    {
        // Read on first use, because the assets are reached through the current runtime. The names
        // are then kept for all later calls.
        var content = Runtime.Current.Get<AssetDatabase>().Main;
        return [.. content.AssetNames.Where(static name => name.EndsWith("Voice", StringComparison.Ordinal) || name.EndsWith("Sounds", StringComparison.Ordinal))
            .Select(content.Load<AudioBank>).OfType<AudioBank>().SelectMany(static bank => bank.Sounds).Where(static sound => sound.Loop).Select(static sound => sound.Name)];
    });

    public static Dictionary<string, string> Of(Visitor viewer, Vector3 place, params Visitor[] onlookers) => viewer.Side.Run(() =>
    {
        var shown = new Dictionary<string, string>();
        // Onlookers are looked up as the viewer's own copies; those that do not exist there are
        // dropped. They are compared with scene roots below, and a root that is left out takes its
        // children with it.
        var ignored = onlookers.Select(onlooker => viewer.Side.TryFind(onlooker.Own!)).Where(static body => body.Exists()).Select(static body => body!.Transform).ToArray();
        foreach (var root in Runtime.Current.Scenes.All.Append(Runtime.Current.Scenes.Persistent).SelectMany(static scene => scene.Roots))
        {
            if (!ignored.Contains(root.Transform))
                Describe(root.Transform, "", place, shown);
        }

        var audio = Runtime.Current.Get<AudioSystem>();
        // Sounds are asked for by name and not by place, so a loop far away is listed too.
        foreach (var loop in Loops.Value.Where(audio.IsPlaying))
            shown[$"sound {loop}"] = "plays";

        return shown;
    });

    private static void Describe(Transform part, string path, Vector3 place, Dictionary<string, string> shown)
    {
        // Children of an inactive object are inactive in the hierarchy as well, so the whole
        // branch can be left out.
        if (!part.SceneObject.ActiveInHierarchy)
            return;

        // The network number tells apart creatures of the same name: a part "Body" under "Fox"
        // with number 12 has the path "/Fox#12/Body".
        path += $"/{part.Name}{(part.GetComponent<NetworkIdentity>() is { } identity ? $"#{identity.NetId}" : "")}";
        // The distance decides about this part's components alone. Children are visited in any
        // case, since they can be near while their parent is far away.
        if (Vector3.Distance(part.Position, place) < Radius)
        {
            foreach (var component in part.SceneObject.Components.Where(static component => component.IsActiveAndEnabled))
            {
                foreach (var (aspect, look) in Describe(component))
                {
                    var name = $"{path} {aspect}";
                    // Parts with the same path and aspect must not replace one another: a second
                    // BoxCollider at "/Tree" is listed as "/Tree BoxCollider+", a third with "++".
                    while (!shown.TryAdd(name, look))
                        name += "+";
                }
            }
        }

        foreach (var child in part.Children)
            Describe(child, path, place, shown);
    }

    private static IEnumerable<(string Aspect, string Look)> Describe(Component component)
    {
        switch (component)
        {
            // Only particles that loop and still emit count; a single burst or a fading rest
            // depends on the moment.
            case ParticleSystem { IsPlaying: true, IsEmitting: true, Main.Loop: true }:
                yield return ("particles", "flow");
                break;
            // An animator with no enabled skin below it moves nothing visible, and is left out.
            case Animator { Controller: { } controller } animator when animator.GetComponentsInChildren<SkinnedMeshRenderer>().Any(static skin => skin.Enabled):
                for (var i = 0; i < animator.LayerCount; i++)
                {
                    // Animals blink when they like.
                    if (controller.Layers[i].Name == "Face")
                        continue;

                    // The name is found by trying the layer's states one after another; an empty
                    // text means that none of them is the current one.
                    yield return ($"layer {controller.Layers[i].Name}", controller.Layers[i].States.FirstOrDefault(state => animator.GetCurrentState(i).IsName(state.Name))?.Name ?? "");
                }

                foreach (var switched in controller.Parameters.Where(static parameter => parameter.Type == AnimatorParameterType.Bool))
                    yield return ($"switch {switched.Name}", $"{animator.GetBool(switched.Hash)}");

                break;
            case Collider collider:
                yield return (collider.GetType().Name, $"{collider.SceneObject.Layer} {collider.IsTrigger}");
                break;
            // Empty and full bars are not listed. The fill is rounded, so 0.52 and 0.54 look
            // alike.
            case Image { FillAmount: > 0 and < 1 } bar:
                yield return ("filled", $"{bar.FillAmount:0.0}");
                break;
            case HowlMoon moon:
                // Cutting the last digit leaves steps of ten degrees: 137 becomes "13", and an
                // angle of one digit becomes an empty text.
                yield return ("phase", $"{moon.Transform.Find("Ball")!.LocalEulerAngles.Y:0}"[..^1]);
                break;
            case Renderer { SharedMaterial: not null } renderer and not (ParticleSystemRenderer or TextMesh):
                yield return (renderer.GetType().Name, string.Join(' ', Describe(renderer)));
                break;
        }
    }

    private static IEnumerable<string> Describe(Renderer renderer)
    {
        yield return $"{renderer.SharedMaterial!.Name}";
        // The length of the scale is one number for all three axes: a scale of 1 on each gives
        // 1.7.
        yield return $"{renderer.Transform.LossyScale.Length():0.0}";
        var values = new MaterialPropertyBlock();
        renderer.GetPropertyBlock(values);
        foreach (var (name, usual) in Strengths)
        {
            // Small deviations are ignored: an opacity of 0.95 is not mentioned, while 0.5 gives
            // "_Opacity 0.5".
            if (values.HasProperty(name) && MathF.Abs(values.GetFloat(name) - usual) > 0.1f)
                yield return $"{name} {values.GetFloat(name):0.0}";
        }

        if (values.HasProperty("_Fill"))
            yield return $"filled {values.GetVector("_Fill").X:0.0}";

        foreach (var name in Colors)
        {
            if (values.GetVector(name) is { W: > 0.1f } color)
                yield return $"{name} {color:0.0}";
        }
    }
}
