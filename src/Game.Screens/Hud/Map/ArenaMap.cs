using System.Numerics;
using Engine.Ui;
using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Screens.Hud;

/// <summary>The square part of the arena that maps show, and its picture.</summary>
public sealed partial class ArenaMap
{
    [Dependency] private static partial GameCore? Core { get; }

    /// <summary>Width of the shown land beyond the arena's walls, in world units.</summary>
    private const float Margin = 12;

    private readonly Sprite? _sprite;
    private readonly ArenaRoot? _arena;

    private ArenaMap(Rect land, Sprite? sprite, ArenaRoot? arena) => (Land, _sprite, _arena) = (land, sprite, arena);

    /// <summary>The shown part of the ground. Its Y is the world's Z.</summary>
    public Rect Land { get; }

    /// <summary>The map of the loaded arena; none if there is no picture of it.</summary>
    public static ArenaMap? Find()
    {
        var drawn = Core.Exists() && GameCore.Enabled ? Core.CurrentRuleset.ArenaDefinitions : null;
        if (drawn.Exists() && drawn.MinimapSprite.Exists())
            return new ArenaMap(new Rect(new Vector2(-drawn.MinimapSize / 2), new Vector2(drawn.MinimapSize)), drawn.MinimapSprite, null);

        var arena = ArenaRoot.Current;
        if (!arena.Exists())
            return null;

        var reach = MathF.Max(arena.Max.X - arena.Min.X, arena.Max.Y - arena.Min.Y) / 2 + Margin;
        return new ArenaMap(new Rect((arena.Min + arena.Max) / 2 - new Vector2(reach), new Vector2(reach * 2)), null, arena);
    }

    /// <summary>The shape of the land without water; none for a map that was drawn by hand.</summary>
    public Sprite? DryLand =>
        _arena.Exists() ? new Sprite(_arena.DryLand, new Rect((Land.Min / ArenaRoot.MapSize + new Vector2(0.5f)) * _arena.DryLand.Width, Land.Size / ArenaRoot.MapSize * _arena.DryLand.Width)) : null;

    /// <param name="picture">Its rectangle represents the land, extended on all sides by <paramref name="beyond"/>.</param>
    /// <param name="beyond">The width of the extension in world units.</param>
    public void Show(RawImage picture, float beyond = 0)
    {
        var share = beyond / Land.Width;
        (picture.RectTransform.AnchorMin, picture.RectTransform.AnchorMax) = (new Vector2(-share), new Vector2(1 + share));
        if (_sprite is { Texture: { } texture, Pixels: var part })
        {
            var size = new Vector2(texture.Width, texture.Height);
            (picture.Texture, picture.UvRect) = (texture, new Rect(part.Min / size, part.Size / size).Expand(share));
            return;
        }

        picture.Texture = _arena.Exists() ? _arena.Picture : null;
        var shown = Land.Expand(beyond);
        picture.UvRect = new Rect(shown.Min / ArenaRoot.MapSize + new Vector2(0.5f), shown.Size / ArenaRoot.MapSize);
    }

    /// <summary>Converts a position on the ground to one on the map, as shares of its size from the lower left corner.</summary>
    public Vector2 Project(Vector2 place) => (place - Land.Min) / Land.Size;

    /// <summary>The inverse of <see cref="Project"/>.</summary>
    public Vector2 FindGround(Vector2 point) => Land.Min + point * Land.Size;
}
