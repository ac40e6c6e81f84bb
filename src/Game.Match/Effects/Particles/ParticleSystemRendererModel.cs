/*
 * Carries the renderer settings from one particle system to another as a part of
 * ParticleSystemModel. Materials, meshes and vertex streams are held as arrays and written by
 * PopulateLists, which also removes the property block of the target. Changes to that block
 * therefore have to follow PopulateRenderer, as they do in ParticleSystemModel.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle renderer.</summary>
[Snapshot(typeof(ParticleSystemRenderer), Populate = "PopulateRenderer")]
public readonly partial struct ParticleSystemRendererModel
{
    private readonly bool _allowOcclusionWhenDynamic;
    private readonly bool _enabled;
    private readonly int _lightmapIndex;
    private readonly Vector4 _lightmapScaleOffset;
    private readonly SceneObject? _lightProbeProxyVolumeOverride;
    private readonly ProbeUsage _lightProbeUsage;
    private readonly MotionVectors _motionVectorGenerationMode;
    private readonly Transform? _probeAnchor;
    private readonly int _realtimeLightmapIndex;
    private readonly Vector4 _realtimeLightmapScaleOffset;
    private readonly bool _receiveShadows;
    private readonly ProbeUsage _reflectionProbeUsage;
    private readonly int _rendererPriority;
    private readonly uint _renderingLayerMask;
    private readonly ShadowCasting _shadowCastingMode;
    /// <summary>
    /// Assigned to the target as a whole array, unlike _streams and _meshes, whose entries go into
    /// the existing lists of the target.
    /// </summary>
    private readonly Material[] _sharedMaterials;
    private readonly int _sortingLayerID;
    private readonly string _sortingLayerName;
    private readonly int _sortingOrder;
    private readonly ParticleAlignment _alignment;
    private readonly bool _allowRoll;
    private readonly float _cameraVelocityScale;
    private readonly bool _enableGPUInstancing;
    private readonly Vector3 _flip;
    private readonly float _lengthScale;
    private readonly MaskInteraction _maskInteraction;
    private readonly float _maxParticleSize;
    private readonly Mesh? _mesh;
    private readonly float _minParticleSize;
    private readonly float _normalDirection;
    private readonly Vector3 _pivot;
    private readonly ParticleRenderMode _renderMode;
    private readonly float _shadowBias;
    private readonly float _sortingFudge;
    private readonly ParticleSortMode _sortMode;
    private readonly Material? _trailMaterial;
    private readonly float _velocityScale;
    private readonly ParticleVertexStream[] _streams;
    /// <summary>
    /// Entries can be null, and keep their position when they are written back.
    /// </summary>
    private readonly Mesh?[] _meshes;

    partial void PopulateLists(ParticleSystemRenderer target)
    {
        target.SharedMaterials = _sharedMaterials;
        // Clears the list before filling it, so the target ends up with exactly the stored meshes,
        // even if it had more.
        ModelLists.Replace(target.Meshes, _meshes);
        ModelLists.Replace(target.Streams, _streams);
        // Material values set for an earlier effect would otherwise still override those of the
        // new materials.
        target.SetPropertyBlock(null);
    }
}
