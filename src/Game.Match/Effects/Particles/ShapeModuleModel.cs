/*
 * Holds one emission shape configuration in read-only fields: the kind of shape, its dimensions
 * and pose, and the mesh, sprite or texture that can go with it. The fields for different shapes
 * stand side by side, and nothing in the struct ties them to _shapeType, so a filled field does
 * not show that the shape uses it. Copying the struct copies references to these assets, not the
 * assets.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Engine.Ui;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's shape module.</summary>
[Snapshot(typeof(ShapeModule))]
public readonly partial struct ShapeModuleModel
{
    private readonly bool _alignToDirection;
    private readonly float _angle;
    private readonly float _arc;
    private readonly ShapeSpread _arcMode;
    private readonly MinMaxCurve _arcSpeed;
    /// <summary>
    /// Stored beside the curve and not multiplied into it, so the two values stay separate.
    /// </summary>
    private readonly float _arcSpeedMultiplier;
    private readonly float _arcSpread;
    private readonly Vector3 _boxThickness;
    private readonly float _donutRadius;
    private readonly bool _enabled;
    private readonly float _length;
    /// <summary>
    /// May be null, like the renderers, the sprite and the texture below, so code that reads one
    /// has to allow for its absence.
    /// </summary>
    private readonly Mesh? _mesh;
    /// <summary>
    /// An int cannot express "no choice", since 0 is an index too. That choice is held apart, in
    /// _useMeshMaterialIndex.
    /// </summary>
    private readonly int _meshMaterialIndex;
    private readonly MeshRenderer? _meshRenderer;
    private readonly MeshShapePart _meshShapeType;
    private readonly ShapeSpread _meshSpawnMode;
    private readonly MinMaxCurve _meshSpawnSpeed;
    private readonly float _meshSpawnSpeedMultiplier;
    private readonly float _meshSpawnSpread;
    private readonly float _normalOffset;
    private readonly Vector3 _position;
    private readonly float _radius;
    private readonly ShapeSpread _radiusMode;
    private readonly MinMaxCurve _radiusSpeed;
    private readonly float _radiusSpeedMultiplier;
    private readonly float _radiusSpread;
    private readonly float _radiusThickness;
    private readonly float _randomDirectionAmount;
    private readonly float _randomPositionAmount;
    private readonly Vector3 _rotation;
    private readonly Vector3 _scale;
    private readonly ParticleShape _shapeType;
    private readonly SkinnedMeshRenderer? _skinnedMeshRenderer;
    private readonly float _sphericalDirectionAmount;
    private readonly Sprite? _sprite;
    private readonly SpriteRenderer? _spriteRenderer;
    private readonly Texture? _texture;
    private readonly bool _textureAlphaAffectsParticles;
    private readonly bool _textureBilinearFiltering;
    private readonly ShapeTextureChannel _textureClipChannel;
    private readonly float _textureClipThreshold;
    private readonly bool _textureColorAffectsParticles;
    private readonly int _textureUVChannel;
    private readonly bool _useMeshColors;
    private readonly bool _useMeshMaterialIndex;
}
