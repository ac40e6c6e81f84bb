/*
 * Takes the settings of one particle system and its renderer, and writes them to others. The
 * constructor fills one model for each module. PopulateParticleSystem then applies them to a
 * target, but only clears the sub-emitters, because these refer to other particle systems.
 * PopulateSubEmittersModule fills them in a separate step, which needs the list of systems in the
 * hierarchy and has to come after PopulateParticleSystem.
 */
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Stores all settings of a particle system, to apply them to other systems.</summary>
public readonly struct ParticleSystemModel
{
    /// <summary>
    /// Copying this struct copies the module models but shares the arrays inside them, such as the
    /// bursts in _emission.
    /// </summary>
    private readonly CollisionModuleModel _collision;
    private readonly ColorBySpeedModuleModel _colorBySpeed;
    private readonly ColorOverLifetimeModuleModel _colorOverLifetime;
    private readonly CustomDataModuleModel _customData;
    private readonly EmissionModuleModel _emission;
    private readonly ExternalForcesModuleModel _externalForces;
    private readonly ForceOverLifetimeModuleModel _forceOverLifetime;
    private readonly InheritVelocityModuleModel _inheritVelocity;
    private readonly LightsModuleModel _lights;
    private readonly LimitVelocityOverLifetimeModuleModel _limitVelocityOverLifetime;
    private readonly MainModuleModel _main;
    private readonly NoiseModuleModel _noise;
    private readonly RotationBySpeedModuleModel _rotationBySpeed;
    private readonly RotationOverLifetimeModuleModel _rotationOverLifetime;
    private readonly ShapeModuleModel _shape;
    private readonly SizeBySpeedModuleModel _sizeBySpeed;
    private readonly SizeOverLifetimeModuleModel _sizeOverLifetime;
    /// <summary>
    /// Unlike the other modules it depends on further systems, so it has its own methods for
    /// remapping and populating.
    /// </summary>
    private readonly SubEmittersModuleModel _subEmitters;
    private readonly TextureSheetAnimationModuleModel _textureSheetAnimation;
    private readonly TrailModuleModel _trails;
    private readonly TriggerModuleModel _trigger;
    private readonly VelocityOverLifetimeModuleModel _velocityOverLifetime;
    private readonly ParticleSystemRendererModel _renderer;

    public ParticleSystemModel(ParticleSystem system)
    {
        _collision = new CollisionModuleModel(system.Collision);
        _colorBySpeed = new ColorBySpeedModuleModel(system.ColorBySpeed);
        _colorOverLifetime = new ColorOverLifetimeModuleModel(system.ColorOverLifetime);
        _customData = new CustomDataModuleModel(system.CustomData);
        _emission = new EmissionModuleModel(system.Emission);
        _externalForces = new ExternalForcesModuleModel(system.ExternalForces);
        _forceOverLifetime = new ForceOverLifetimeModuleModel(system.ForceOverLifetime);
        _inheritVelocity = new InheritVelocityModuleModel(system.InheritVelocity);
        _lights = new LightsModuleModel(system.Lights);
        _limitVelocityOverLifetime = new LimitVelocityOverLifetimeModuleModel(system.LimitVelocityOverLifetime);
        _main = new MainModuleModel(system.Main);
        _noise = new NoiseModuleModel(system.Noise);
        _rotationBySpeed = new RotationBySpeedModuleModel(system.RotationBySpeed);
        _rotationOverLifetime = new RotationOverLifetimeModuleModel(system.RotationOverLifetime);
        _shape = new ShapeModuleModel(system.Shape);
        _sizeBySpeed = new SizeBySpeedModuleModel(system.SizeBySpeed);
        _sizeOverLifetime = new SizeOverLifetimeModuleModel(system.SizeOverLifetime);
        _subEmitters = new SubEmittersModuleModel(system.SubEmitters);
        _textureSheetAnimation = new TextureSheetAnimationModuleModel(system.TextureSheetAnimation);
        _trails = new TrailModuleModel(system.Trails);
        _trigger = new TriggerModuleModel(system.Trigger);
        _velocityOverLifetime = new VelocityOverLifetimeModuleModel(system.VelocityOverLifetime);
        // Throws if the system has no renderer, so no model is created for such a system.
        _renderer = new ParticleSystemRendererModel(RendererOf(system));
        InstanceId = system.InstanceId;
    }

    /// <summary>Instance id of the original system.</summary>
    public int InstanceId { get; }

    /// <summary>
    /// Lets a caller find out whether the source used sub-emitters without access to the module
    /// model.
    /// </summary>
    public bool SubEmitterModuleEnabled => _subEmitters.Enabled;

    /// <summary>Applies all settings except for the sub-emitters, and leaves the system inactive.</summary>
    /// <param name="system">The system to change.</param>
    /// <param name="simulationSpeedFactor">Factor on the simulation speed.</param>
    /// <param name="mpbAction">Can change the material properties of the renderer.</param>
    public void PopulateParticleSystem(ParticleSystem system, float simulationSpeedFactor, Action<MaterialPropertyBlock>? mpbAction)
    {
        // Removes particles of the earlier use, which would otherwise live on under the new
        // settings. Children are left out, so each system of a hierarchy needs its own call.
        if (system.IsAlive())
            system.Stop(withChildren: false, StopBehavior.StopEmittingAndClear);

        // The object is inactive while its modules change and stays so afterwards. The caller has
        // to activate it once the sub-emitters are set too.
        system.SceneObject.SetActive(false);
        // Passes the factor on. With NaN the target gets the stored speed.
        _main.PopulateModule(system.Main, simulationSpeedFactor);
        // If the renderer is missing this throws, and by then the system is already stopped and
        // inactive and has the new main settings.
        var renderer = RendererOf(system);
        // Has to run before mpbAction, because PopulateRenderer ends by removing the property
        // block. In the reverse order the changes made by the action would be lost.
        _renderer.PopulateRenderer(renderer);
        if (mpbAction != null)
        {
            var block = new MaterialPropertyBlock();
            // Reads the block after the reset above, so the action does not see values from an
            // earlier use of the renderer.
            renderer.GetPropertyBlock(block);
            mpbAction(block);
            renderer.SetPropertyBlock(block);
        }

        _collision.PopulateModule(system.Collision);
        _colorBySpeed.PopulateModule(system.ColorBySpeed);
        _colorOverLifetime.PopulateModule(system.ColorOverLifetime);
        // Writes the streams only if the source had custom data enabled. Otherwise the module is
        // just switched off.
        _customData.PopulateModule(system.CustomData);
        _emission.PopulateModule(system.Emission);
        _externalForces.PopulateModule(system.ExternalForces);
        _forceOverLifetime.PopulateModule(system.ForceOverLifetime);
        _inheritVelocity.PopulateModule(system.InheritVelocity);
        _lights.PopulateModule(system.Lights);
        _limitVelocityOverLifetime.PopulateModule(system.LimitVelocityOverLifetime);
        _noise.PopulateModule(system.Noise);
        _rotationBySpeed.PopulateModule(system.RotationBySpeed);
        _rotationOverLifetime.PopulateModule(system.RotationOverLifetime);
        _shape.PopulateModule(system.Shape);
        _sizeBySpeed.PopulateModule(system.SizeBySpeed);
        _sizeOverLifetime.PopulateModule(system.SizeOverLifetime);
        _textureSheetAnimation.PopulateModule(system.TextureSheetAnimation);
        _trails.PopulateModule(system.Trails);
        _trigger.PopulateModule(system.Trigger);
        _velocityOverLifetime.PopulateModule(system.VelocityOverLifetime);
        // Drops sub-emitters that the target still has from earlier use. PopulateSubEmittersModule
        // adds the stored ones later, so calling it before this method would have no lasting
        // effect.
        _subEmitters.ClearModule(system.SubEmitters);
    }

    /// <summary>
    /// Passes on a map from one instance id to another, for sub-emitters that are to refer to
    /// different systems than those of the source.
    /// </summary>
    public void RemapSubEmittersInstanceId(IReadOnlyDictionary<int, int> remap) => _subEmitters.RemapInstanceIds(remap);

    /// <summary>
    /// The hierarchy supplies the systems that the sub-emitters of the target can refer to, so it
    /// has to be built before this call.
    /// </summary>
    public void PopulateSubEmittersModule(ParticleSystem system, IReadOnlyList<ParticleSystem> hierarchy) =>
        _subEmitters.PopulateModule(system.SubEmitters, hierarchy);

    /// <summary>
    /// Used for both reading and writing, so source and target need a renderer on the same object
    /// as the system. The message names the system that lacks one.
    /// </summary>
    private static ParticleSystemRenderer RendererOf(ParticleSystem system) =>
        system.GetComponent<ParticleSystemRenderer>() is { } renderer
            ? renderer
            : throw new InvalidOperationException($"The particle system {system.Name} has no renderer.");
}
