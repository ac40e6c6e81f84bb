using Engine.Ui;

namespace Engine.Particles;

/// <summary>Builds a particle system with its renderer from the short form in templates.</summary>
/// <remarks>
/// Attributes are fields of the main module, the renderer or the transform. Elements inside are modules, which are thereby enabled,
/// and further systems, which become children.
/// </remarks>
[ContentLoader("Particles")]
internal sealed class ParticlesBuilder : IElementBuilder
{
    public void Build(ContentElement element, SceneObject parent, ContentReader reader)
    {
        // A template's system without a name is added to the template's own object, where code that plays an effect looks for it.
        var isRoot = !parent.Transform.Parent.Exists() && element.Peek("name") == null;
        var target = isRoot ? parent : reader.FindOrCreateObject(element, element.Take("name") ?? element.Name, parent);
        var system = target.GetComponent<ParticleSystem>() is { } known ? known : target.AddComponent<ParticleSystem>();
        var renderer = target.GetComponent<ParticleSystemRenderer>() is { } drawing ? drawing : target.AddComponent<ParticleSystemRenderer>();
        foreach (var part in element.Children)
        {
            if (!part.NamesType && ContentTypes.Of(typeof(ParticleSystem))!.FindField(part.Name)?.Get(system) is ParticleModule module)
                module.Enabled = true;
        }

        reader.Read<Sprite>(element, "picture", picture => Show(picture, system.TextureSheetAnimation));
        if (element.Peek("emitsAt") != null)
            JoinAsSubEmitter(element, system, parent, reader);

        reader.Identify(element, system);
        reader.ReadKnownFields(system.Main, element);
        reader.ReadKnownFields(system.Emission, element);
        reader.ReadKnownFields(renderer, element);
        reader.ReadKnownFields(target.Transform, element);
        reader.ReadFields(system, element);
        reader.ReadChildren(target, element);
    }

    private static void Show(Sprite? picture, TextureSheetAnimationModule sheet)
    {
        (sheet.Enabled, sheet.Mode) = (true, SheetMode.Sprites);
        sheet.Sprites.Clear();
        sheet.Sprites.Add(picture);
    }

    /// <summary>Makes the system a sub-emitter of the system around it, as in emitsAt="Death" inherits="Color Size" probability="0.5".</summary>
    private static void JoinAsSubEmitter(ContentElement element, ParticleSystem system, SceneObject parent, ContentReader reader)
    {
        if (parent.GetComponent<ParticleSystem>() is not { } source || source == system)
        {
            reader.Report(element.Line, "Only a system inside another one can emit for its particles.");
            return;
        }

        source.SubEmitters.Enabled = true;
        source.SubEmitters.Add(
            system,
            reader.Read(element, "emitsAt", SubEmitterType.Death),
            reader.Read(element, "inherits", SubEmitterProperties.None),
            reader.Read(element, "probability", 1f));
    }
}
