using Engine.Ui;

namespace Engine.Particles;

/// <summary>Builds a particle system with its renderer from the short form in templates.</summary>
/// <remarks>
/// Attributes are fields of the main module, of the renderer, of the transform; elements inside are modules, which naming them
/// switches on, and further systems, which become children.
/// </remarks>
[ContentLoader("Particles")]
internal sealed class ParticlesBuilder : IElementBuilder
{
    public void Build(ContentElement element, SceneObject parent, ContentReader reader)
    {
        // The nameless system of a template stands on the template's own object: whoever plays an effect looks for it there.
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

    /// <summary>emitsAt="Death" inherits="Color Size" probability="0.5" lets a system emit for the particles of the one around it.</summary>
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
