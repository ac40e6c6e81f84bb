/*
 * Draws the eggs, the ground circle and the closing effects of a nest. Upgrade creates eggs and
 * arranges them for the level, Show refreshes size, circle and side colour, and SetVisible hides
 * or reveals the nest. PlayShrink, which PlayAnimation also uses, sets _hasEnded, after which Show
 * no longer touches the size or brings the circle back.
 */
using System.Numerics;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows a nest of eggs and the ground on which it is triggered.</summary>
public sealed partial class EggLandmineRenderer : BaseRenderer
{
    private const float InitialHeight = 1.2f;
    private const float EggSize = 1.4f;
    private const float SecondsToFall = 0.2f;

    /// <summary>Positions of the eggs, for each possible number of eggs.</summary>
    private static readonly Vector3[][] Places =
    [
        [new(0, 0.35f, 0)],
        [new(0.35f, 0.35f, 0), new(-0.35f, 0.35f, 0)],
        [new(0.35f, 0.35f, 0.25f), new(-0.35f, 0.35f, 0.25f), new(0, 0.35f, -0.25f)],
        [new(0.35f, 0.35f, 0.3f), new(-0.35f, 0.35f, 0.3f), new(0.2f, 0.35f, -0.3f), new(-0.5f, 0.35f, -0.3f)],
        [new(0.35f, 0.35f, 0.3f), new(-0.35f, 0.35f, 0.3f), new(0.35f, 0.35f, -0.3f), new(-0.35f, 0.35f, -0.3f), new(0, 0.65f, 0)],
        [new(0.341f, 0.35f, 0.469f), new(-0.341f, 0.35f, 0.469f), new(0.552f, 0.35f, -0.179f), new(-0.552f, 0.35f, -0.179f), new(0, 0.65f, 0), new(0, 0.35f, -0.58f)],
        [new(0.335f, 0.35f, 0.58f), new(-0.335f, 0.35f, 0.58f), new(0.67f, 0.35f, 0), new(-0.67f, 0.35f, 0), new(0, 0.65f, 0), new(0.355f, 0.35f, -0.58f), new(-0.355f, 0.35f, -0.58f)],
    ];

    [Field] private SceneObject _eggsContainer = null!;
    [Field] private SceneObject _eggLandmineTemplate = null!;
    [Field] private GroundHint _hint = null!;
    [Field] private PooledParticleSystem _explosion = null!;
    [Field] private PooledParticleSystem _healing = null!;
    [Field] private float _scaleDownDurationInSeconds = 0.25f;

    private static readonly int XRayColor = ShaderProperty.ToId("_XRayColor");

    /// <summary>
    /// Refilled from a renderer before each write, so one block serves all eggs.
    /// </summary>
    private readonly MaterialPropertyBlock _values = new();
    private readonly List<SceneObject> _eggs = [];
    /// <summary>
    /// Outline colour that the eggs were last given. Upgrade applies it to new eggs, because Show
    /// skips a colour that has not changed.
    /// </summary>
    private Color _shape;
    private bool _hasEnded;
    private bool _isVisible = true;

    /// <summary>Updates the marked ground, whose colour shows the side of the owner, and the size of the eggs.</summary>
    public void Show(bool isLocal, bool isAlly, bool isInsideBuilding, float radius, float size)
    {
        // Without this, Show would fight the closing tween over the container's scale, or redraw
        // the circle of a hidden nest.
        if (_hasEnded || !_isVisible)
            return;

        _eggsContainer.Transform.LocalScale = new Vector3(size);
        _hint.ShowCircle(Transform.Position, radius);
        var color = _hint.PaintSide(isLocal, isAlly);
        var shape = isInsideBuilding ? default : color;
        if (_shape == shape)
            return;

        _shape = shape;
        foreach (var egg in _eggs)
            ShowThroughWalls(egg);
    }

    public void SetVisible(bool visible)
    {
        if (_isVisible == visible)
            return;

        _isVisible = visible;
        _eggsContainer.SetActive(visible);
        // Revealing needs no counterpart, since the next Show draws the circle again.
        if (!visible)
            _hint.Hide();
    }

    /// <summary>Adds eggs until there are as many as the level says. New eggs drop from the owner to their place.</summary>
    public void Upgrade(int level, Vector3 ownerDisplacement)
    {
        while (_eggs.Count < level)
        {
            var egg = _eggLandmineTemplate.Instantiate(_eggsContainer);
            // Only the owner's horizontal offset counts; the fall starts at the fixed height of
            // 1.2.
            egg.Transform.LocalPosition = ownerDisplacement with { Y = InitialHeight };
            egg.Transform.LocalScale = Vector3.Zero;
            egg.Transform.TweenScale(EggSize, _scaleDownDurationInSeconds);
            _eggs.Add(egg);
            ShowThroughWalls(egg);
        }

        // Level 3 picks Places[2] with its three positions, and a level above 7 uses the last row.
        // The level must be at least 1, as 0 would give index -1. The loop above guarantees an egg
        // for each place.
        var places = Places[Math.Min(level, Places.Length) - 1];
        // Old eggs move too, because each level has its own layout: the first egg leaves the
        // centre for x = 0.35 when the second arrives.
        for (var i = 0; i < places.Length; i++)
            _eggs[i].Transform.TweenLocalMove(places[i], SecondsToFall).Ease(Ease.OutSine);
    }

    public void PlayAnimation(bool isAlly)
    {
        PlayShrink();
        (isAlly ? _healing : _explosion).Play();
    }

    public void PlayShrink()
    {
        // Keeps a repeated call from restarting the tween.
        if (_hasEnded)
            return;

        _hasEnded = true;
        _hint.Hide();
        _eggsContainer.Transform.TweenScale(0, SecondsToFall).Ease(Ease.InBack);
    }

    /// <summary>Gives an egg the outline that is visible through obstacles. Nests inside buildings have none.</summary>
    private void ShowThroughWalls(SceneObject egg)
    {
        foreach (var renderer in egg.GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            // Reading the renderer's block first preserves its other values when the block is
            // written back.
            renderer.GetPropertyBlock(_values);
            _values.SetColor(XRayColor, _shape);
            renderer.SetPropertyBlock(_values);
        }
    }
}
