using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Draws the shapes on the ground with which hints show the local player where a skill will hit.</summary>
/// <remarks>
/// Positions are relative to the player. There is one of each shape, and it disappears in the next frame unless a hint shows it again.
/// </remarks>
public sealed partial class SkillHintRenderer : Behaviour
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial VisibleObstacles Obstacles { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Distance in world units between a wall and a projectile that meets it.</summary>
    private const float DistanceToWall = 0.1f;

    /// <summary>Distance in world units from the player at which shapes begin, in front of the animal.</summary>
    private const float FirstDistance = 0.55f;

    private const float HeadLength = 1.35f;
    private const float ArrowWidth = 0.85f;

    /// <summary>Height of the rays that search for obstacles, because a ray on the ground itself would miss them.</summary>
    private static readonly Vector3 RayHeight = Vector3.UnitY * 0.1f;

    /// <summary>Signs stand upright and face the camera.</summary>
    private static readonly Vector3 SignHeight = Vector3.UnitY * 0.8f;
    private static readonly Quaternion SignRotation = Rotation.FromEuler(50, 0, 0);

    private static readonly int Tint = ShaderProperty.ToId("_Color");
    private static readonly int Size = ShaderProperty.ToId("_Size");

    [Field] private GroundHint _arrow = null!;
    [Field] private GroundHint _sector = null!;
    [Field] private GroundHint _circle = null!;
    [Field] private GroundHint _reach = null!;
    [Field] private GroundHint _criticalRing = null!;
    [Field] private LineRenderer _arc = null!;
    [Field] private SpriteRenderer _sign = null!;

    /// <summary>The colour of the hints for ready skills.</summary>
    [Field] private Color _circleAreaColor = new(1, 1, 1, 0.92f);

    /// <summary>The colour of the hints for skills that cannot be used yet.</summary>
    [Field] private Color _cannotUseColor = new(0.4f, 0.41f, 0.5f, 0.85f);

    /// <summary>Height in world units of the path of an object that is thrown ten world units far.</summary>
    [Field] private float _peakHeight = 1.4f;

    private readonly MaterialPropertyBlock _arcValues = new();
    private SceneObject? _preview;
    private string _previewTemplate = "";
    private Color _color;
    private float _readiness;
    private bool _isBlinking;

    /// <summary>The position of the player.</summary>
    public Vector3 Origin { get; private set; }

    /// <summary>The direction in which the player looks, regardless of the aim.</summary>
    public Vector3 Facing { get; private set; }

    public float PlayerRadius { get; private set; }

    /// <summary>Whether only the place is shown that the skill will hit.</summary>
    public bool ShowsTargetOnly { get; set; }

    /// <summary>Replaces the present hint by another one.</summary>
    public void Show(SkillHint hint, in AimedSkill skill, Vector3 origin, Vector3 facing, float playerRadius)
    {
        HideAllHints();
        if (skill.Aim.IsCancelling)
            return;

        (Origin, Facing, PlayerRadius) = (origin, facing, playerRadius);
        (_color, _readiness, _isBlinking) = (skill.Aim.CanUse ? _circleAreaColor : _cannotUseColor, skill.Aim.CanUse ? 0 : skill.Aim.Readiness, skill.Aim.IsBlinking);
        hint.Show(this, skill);
        if (skill.Aim.CriticalRangePercentage > 0)
            ShowCriticalRing(skill.Range * skill.Aim.CriticalRangePercentage);
    }

    public void HideAllHints()
    {
        _arrow.Hide();
        _sector.Hide();
        _circle.Hide();
        _reach.Hide();
        _criticalRing.Hide();
        _arc.SceneObject.SetActive(false);
        _sign.SceneObject.SetActive(false);
        if (_preview.Exists())
            _preview.SetActive(false);
    }

    /// <summary>Shows an arrow along the path of a shot. Against walls, a shot has a smaller radius than against players.</summary>
    public void ShowShot(in AimedSkill skill, int obstacles) =>
        ShowArrow(skill, FreeWay(skill.Ahead, skill.Range, obstacles, skill.Radius / HitController.ObstacleDivisor));

    public void ShowArrow(in AimedSkill skill, float length) => ShowStrip(skill, length, ArrowWidth, HeadLength);

    /// <summary>Shows a strip with the actual width of the skill.</summary>
    /// <param name="skill">The skill.</param>
    /// <param name="length">The length in world units.</param>
    /// <param name="halfWidth">Half the width in world units.</param>
    public void ShowLane(in AimedSkill skill, float length, float halfWidth) => ShowStrip(skill, length, halfWidth * 2, headLength: 0);

    /// <summary>Shows a sector around the player, limited by obstacles.</summary>
    public void ShowSector(in AimedSkill skill, float radius, float angle, int obstacles, float offset = 0)
    {
        _sector.ShowSector(Origin + skill.Ahead * offset, Rotation.YawOf(skill.Ahead), radius, angle, obstacles);
        Paint(_sector, _color);
    }

    /// <param name="place">The centre, relative to the player.</param>
    /// <param name="radius">The radius in world units.</param>
    /// <param name="obstacles">The layers of obstacles that limit the circle.</param>
    /// <param name="fill">The share of the circle that is filled, from the centre on.</param>
    /// <param name="color">The colour while the skill is ready; null for the usual one.</param>
    public void ShowCircle(Vector3 place, float radius, int obstacles = 0, float fill = 0, Color? color = null)
    {
        _circle.ShowCircle(Origin + place, radius, obstacles);
        if (fill > 0 && _readiness == 0)
            _circle.Paint(color ?? _color, fill, isBlinking: _isBlinking);
        else
            Paint(_circle, _readiness == 0 ? color ?? _color : _color);
    }

    /// <summary>Shows a faint circle around the player.</summary>
    public void ShowReach(float radius)
    {
        if (ShowsTargetOnly)
            return;

        _reach.ShowCircle(Origin, radius);
        _reach.Paint(_color with { A = 0.35f });
    }

    /// <summary>Shows the path of a thrown object as dots in the air.</summary>
    public void ShowArc(Vector3 ahead, float length, float? peakHeight = null)
    {
        const int points = 16;
        if (length <= FirstDistance || ShowsTargetOnly)
            return;

        var height = (peakHeight ?? _peakHeight) * length / 10;
        _arc.SceneObject.SetActive(true);
        _arc.PositionCount = points;
        for (var i = 0; i < points; i++)
        {
            var share = i / (points - 1f);
            _arc.SetPosition(i, Origin + ahead * (share * length) + Vector3.UnitY * (0.15f + 4 * share * (1 - share) * height));
        }

        _arcValues.SetColor(Tint, _color);
        _arcValues.SetVector(Size, new Vector4(length, 0, 0, 0));
        _arc.SetPropertyBlock(_arcValues);
    }

    /// <summary>Shows an upright sign at a place, in the colour of the circle there.</summary>
    /// <param name="place">The foot of the sign, relative to the player.</param>
    /// <param name="sprite">The name of a white sprite.</param>
    /// <param name="color">The colour while the skill is ready; null for the usual one.</param>
    public void ShowSign(Vector3 place, string sprite, Color? color = null)
    {
        _sign.SceneObject.SetActive(true);
        _sign.Transform.SetPose(Origin + place + SignHeight, SignRotation);
        _sign.Sprite = Assets.Load<Sprite>(sprite);
        _sign.Color = _readiness == 0 ? color ?? _color : _color;
    }

    /// <summary>Shows a preview of the object that the skill would place.</summary>
    /// <param name="template">The template of the object.</param>
    /// <param name="ahead">The direction in which the object would look.</param>
    /// <param name="distance">The distance from the player in world units.</param>
    public void ShowPreview(string template, Vector3 ahead, float distance)
    {
        const float size = 0.9f;
        if (!_preview.Exists() || _previewTemplate != template)
        {
            if (_preview.Exists())
                _preview.Destroy();

            (_preview, _previewTemplate) = (Core.SceneObjectFactory.Instantiate<BaseRenderer>(template).SceneObject, template);
            _preview.Transform.SetParent(Transform);
            _preview.Transform.LocalScale = new Vector3(size);
        }

        _preview.SetActive(true);
        _preview.Transform.SetPose(Origin + ahead * distance, Rotation.Yaw(Rotation.YawOf(ahead)));
    }

    /// <summary>The distance in a direction until an obstacle blocks a ray.</summary>
    public float FreeRay(Vector3 ahead, float range, int obstacles, TriggerQuery triggers = TriggerQuery.Global) =>
        range > 0 && Obstacles.Raycast(Origin + RayHeight, ahead, out var hit, range, obstacles, triggers) ? MathF.Max(hit.Distance - DistanceToWall, 0) : range;

    /// <summary>The distance in a direction until an obstacle blocks an object with a radius.</summary>
    public float FreeWay(Vector3 ahead, float range, int obstacles, float radius)
    {
        var free = range > 0 && Obstacles.Raycast(Origin + RayHeight, ahead, out var hit, range, obstacles) ? hit.Distance : range;
        return free > 0 && radius > 0 && Obstacles.SphereCast(Origin + Vector3.UnitY * radius, radius, ahead, out var touched, free, obstacles) ? MathF.Min(free, touched.Distance) : free;
    }

    /// <summary>The distance in a direction until the player would have to swim.</summary>
    public float DryWay(Vector3 ahead, float range) => Core.BiomeManager.GetDryWay(Origin, ahead, range);

    private void ShowStrip(in AimedSkill skill, float length, float width, float headLength)
    {
        if (skill.Ahead == Vector3.Zero || ShowsTargetOnly)
            return;

        _arrow.ShowArrow(Origin + skill.Ahead * FirstDistance, Rotation.YawOf(skill.Ahead), MathF.Max(length - FirstDistance, 0.3f), width, headLength);
        Paint(_arrow, _color);
    }

    private void ShowCriticalRing(float radius)
    {
        _criticalRing.ShowCircle(Origin, radius);
        _criticalRing.Paint(new Color(1, 0.78f, 0.2f, 0.9f));
    }

    /// <summary>Sets the colour. The hint of a skill on cooldown fills until the skill is ready.</summary>
    private void Paint(GroundHint hint, Color color) =>
        hint.Paint(color, _readiness, _circleAreaColor with { A = 0.45f }, isBlinking: _isBlinking);
}
