/*
 * Turns health, shield, lost health and a previewed change into a bar made of quads. The setters
 * store values and mark the mesh dirty; those that can change the length go through Resize, which
 * also sets the rectangle's width. SetHealth starts a trail or a gradual heal, Update moves it
 * towards the current health, and Build paints the state as it stands. Amounts stay in units of
 * health until LengthPerHealth converts them.
 */
using Engine.Ui;

namespace Game.Match.WorldHud;

/// <summary>
/// Draws a health bar whose length corresponds to the damage that its owner can take. A recent loss or heal stays bright for a moment.
/// </summary>
[Widget]
public sealed partial class HealthBar : Graphic
{
    private const float HealthPerDivision = 500;
    private const float ShortestHealth = 1000;
    private const float HealthPerLength = 4000;
    private const float TrailDelay = 0.45f;
    private const float TrailSeconds = 0.15f;
    private const float FlashRise = 0.03f;
    private const float FlashSeconds = 0.3f;
    private const float Border = 5;
    private const float TickWidth = 3;

    /// <summary>The shortest visible part of a living player's health, as a share of the bar's height.</summary>
    private const float ShortestFill = 0.7f;

    private static readonly Color ShieldTop = new(0.72f, 0.93f, 1);
    private static readonly Color Threat = new(1, 0, 0);
    private static readonly Color ShieldFoot = new(0.25f, 0.68f, 1);

    /// <summary>Length of the bar for a health of 1000.</summary>
    [Field] private float _healthBarDefaultSize = 100;

    private HealthBarColor _colors = new();
    private Color _border;
    private float _maxHealth = 1;
    private float _virtualMaxHealth = 1;
    private float _lostHealth;
    private float _health = 1;
    private float _shield;
    private float _preview;

    /// <summary>The health that is drawn, and the end of the bright trail behind it.</summary>
    private float _filled = 1;
    private float _trail = 1;
    private float _filledBefore;
    private float _trailBefore;
    /// <summary>
    /// Infinity means that no change is running, so Update leaves the trail alone until SetHealth
    /// sets this to 0.
    /// </summary>
    private float _sinceChange = float.PositiveInfinity;
    private float _sinceHit = float.PositiveInfinity;
    private bool _isHealing;

    /// <summary>Whether the bar has divisions. Those of bots have none.</summary>
    public bool HasDivisions { get; set; } = true;

    public float Length { get; private set; }

    /// <summary>
    /// The virtual maximum sets the bar's length, and the real maximum divides it. With a default
    /// size of 100, a maximum of 4000 and a multiplier of 1.25, the length is 100 * (4000 / 4000 +
    /// 1) = 200, or 0.05 per point of health.
    /// </summary>
    private float LengthPerHealth => _healthBarDefaultSize * ((_virtualMaxHealth - ShortestHealth) / HealthPerLength + 1) / MathF.Max(_maxHealth, 1);

    public void SetColors(HealthBarColor colors, Color border)
    {
        (_colors, _border) = (colors, border);
        SetMeshDirty();
    }

    /// <summary>Sets the maximum health, and its factor compared with the viewer's level.</summary>
    public void SetSize(float maxHealth, float multiplier)
    {
        if (_maxHealth == maxHealth && _virtualMaxHealth == maxHealth * multiplier)
            return;

        (_maxHealth, _virtualMaxHealth) = (maxHealth, maxHealth * multiplier);
        Resize();
    }

    /// <summary>Sets the part of the maximum health that the owner has lost and cannot regain.</summary>
    public void SetLost(float lost)
    {
        _lostHealth = MathF.Max(lost, 0);
        SetMeshDirty();
    }

    public void SetShield(float shield)
    {
        if (_shield == shield)
            return;

        _shield = shield;
        Resize();
    }

    /// <summary>Shows the effect of a change before it happens; 0 for none.</summary>
    public void SetPreview(float change)
    {
        _preview = change;
        SetMeshDirty();
    }

    public void SetHealth(float health, bool atOnce)
    {
        // Clamped to the current maximum, so a new maximum must be set before a health that
        // exceeds the old one.
        health = Math.Clamp(health, 0, _maxHealth);
        if (health == _health && !atOnce)
            return;

        // Ends a running trail by moving both ends to the new health. A flash that has already
        // begun still plays out, since its timer is not touched.
        if (atOnce)
            (_filled, _trail, _sinceChange) = (health, health, float.PositiveInfinity);
        else if (health < _health)
        {
            // Losses in quick succession share one trail.
            _trail = MathF.Max(_trail, _health);
            (_filled, _isHealing, _sinceChange, _sinceHit) = (health, false, 0, 0);
        }
        else
            (_trail, _isHealing, _sinceChange) = (health, true, 0);

        (_health, _filledBefore, _trailBefore) = (health, _filled, _trail);
        Resize();
    }

    protected override void Update()
    {
        var seconds = Runtime.Current.Time.Delta;
        if (_sinceHit < FlashSeconds)
        {
            _sinceHit += seconds;
            SetMeshDirty();
        }

        // Tested before the time is added, so the frame that passes the end still runs once with a
        // share of 1 and brings both ends to the current health.
        if (_sinceChange > TrailDelay + TrailSeconds)
            return;

        _sinceChange += seconds;
        if (_sinceChange <= TrailDelay)
            return;

        // Fast at first, then slower: halfway through, left is 0.5 and the share is already 0.875.
        var left = 1 - Math.Clamp((_sinceChange - TrailDelay) / TrailSeconds, 0, 1);
        var share = 1 - left * left * left;
        // After a loss the fill already equals the health and only the trail moves; after a heal
        // it is the other way round.
        _filled = _filledBefore + (_health - _filledBefore) * share;
        _trail = _trailBefore + (_health - _trailBefore) * share;
        SetMeshDirty();
    }

    protected override void Build(QuadMesh mesh)
    {
        var whole = RectTransform.Rect;
        // Later quads lie over earlier ones, so the order matters: the trail and the heal preview
        // show only where they reach beyond the fill painted after them.
        BoxQuads.Add(mesh, whole, whole.Height / 2, _border, _border);
        var room = whole.Expand(-Border);
        BoxQuads.Add(mesh, Part(room, 0, _maxHealth - _lostHealth), room.Height / 2, _colors.HealthBGColor, _colors.HealthBGColor);
        if (_trail > _filled)
            Fill(mesh, room, 0, _trail, _isHealing ? _colors.HealColor : _colors.DamageColor, _isHealing ? _colors.HealColor : _colors.DamageColor);

        if (_preview > 0)
            Fill(mesh, room, 0, MathF.Min(_health + _preview, _maxHealth), _colors.HealPreviewColor, _colors.HealPreviewColor);

        // Converts the shortest visible length back to health. At a height of 20 and 0.05 per
        // point, 14 units stand for 280 health, so an owner with 10 left is drawn as if with 280.
        // At zero health there is no such minimum.
        var filled = _health > 0 ? MathF.Max(_filled, room.Height * ShortestFill / LengthPerHealth) : _filled;
        Fill(mesh, room, 0, filled, _colors.HealthColor, _colors.HealthDarkerColor);
        if (_preview < 0)
            Fill(mesh, room, MathF.Max(_health + _preview, 0), _health, Threat, Threat);
        if (_shield > 0)
            Fill(mesh, room, filled, filled + _shield, ShieldTop, ShieldFoot);

        AddGloss(mesh, Part(room, 0, filled + _shield));
        if (HasDivisions)
            AddDivisions(mesh, room);

        if (_sinceHit >= FlashSeconds)
            return;

        // Brightness climbs to 1 within FlashRise and then falls evenly; 0.165 seconds after the
        // hit it is 0.5, which gives an alpha of 0.4.
        var light = _sinceHit < FlashRise ? _sinceHit / FlashRise : 1 - (_sinceHit - FlashRise) / (FlashSeconds - FlashRise);
        var flash = new Color(1, 1, 1, 0.8f * light);
        BoxQuads.Add(mesh, room, room.Height / 2, flash, flash);
    }

    private void Resize()
    {
        // A shield that exceeds the missing health lengthens the bar instead of being cut off. At
        // 0.05 per point, 3500 health and 1000 shield with a maximum of 4000 give 225 + 10 = 235.
        Length = (MathF.Max(_maxHealth, _health + _shield) * LengthPerHealth) + 2 * Border;
        RectTransform.SizeDelta = RectTransform.SizeDelta with { X = Length };
        SetMeshDirty();
    }

    private void Fill(QuadMesh mesh, Rect room, float from, float to, Color top, Color foot) => BoxQuads.Add(mesh, Part(room, from, to), room.Height / 2, top, foot);

    private Rect Part(Rect room, float from, float to) => new(room.X + from * LengthPerHealth, room.Y, MathF.Min((to - from) * LengthPerHealth, room.Width), room.Height);

    private static void AddGloss(QuadMesh mesh, Rect filled)
    {
        var shine = new Color(1, 1, 1, 0.45f);
        var inset = filled.Height * 0.3f;
        BoxQuads.Add(mesh, new Rect(filled.X + inset, filled.Max.Y - filled.Height * 0.36f, filled.Width - 2 * inset, filled.Height * 0.18f), filled.Height, shine, shine);
    }

    private void AddDivisions(QuadMesh mesh, Rect room)
    {
        // Divisions count virtual health, so a higher multiplier brings more of them. For a
        // maximum of 4000 and a multiplier of 1.25, one spans 400 real health, or 20 units at 0.05
        // per point.
        var step = HealthPerDivision * _maxHealth / _virtualMaxHealth * LengthPerHealth;
        var color = _colors.HealthBorderColor with { A = 0.55f };
        for (var at = room.X + step; at < room.Max.X - TickWidth; at += step)
            BoxQuads.Add(mesh, new Rect(at - TickWidth / 2, room.Y + room.Height * 0.45f, TickWidth, room.Height * 0.55f), 0, color, color);
    }
}
