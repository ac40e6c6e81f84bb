using System.Globalization;
using System.Numerics;
using Game.Match.Arena;

namespace Thicket.Views;

/// <summary>
/// Shows the edge of the closing zone: "RedZone" beside the animal, "RedZone.12" that many units in front of it, "RedZone.-12" behind it.
/// </summary>
[View]
internal sealed partial class ZoneVisit : Behaviour, IView
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string Prefix = "RedZone";
    private const float Radius = 60;

    private RedZoneRenderer _zone = null!;
    private Vector3 _animal;
    private float _distance;

    public static bool Show(string name)
    {
        var distance = 0f;
        if (!name.StartsWith(Prefix, StringComparison.OrdinalIgnoreCase)
            || (name.Length > Prefix.Length && !float.TryParse(name.AsSpan(Prefix.Length + 1), CultureInfo.InvariantCulture, out distance))
            || !ArenaVisit.Show("Island"))
            return false;

        new SceneObject(Prefix).AddComponent<ZoneVisit>()._distance = distance;
        return true;
    }

    protected override void Start()
    {
        _animal = Runtime.Current.Scenes.FindFirst<ArenaVisit>()!.Transform.Position;
        _zone = Assets.Load<SceneObject>(nameof(RedZoneRenderer))!.Instantiate().GetComponent<RedZoneRenderer>()!;
        _zone.SetupRedZone();
    }

    /// <summary>Keeps the zone to the left of the animal and in front of it.</summary>
    protected override void Update() =>
        _zone.UpdateRedZone(Radius, _animal + Vector3.Normalize(new Vector3(-1, 0, 0.35f)) * (Radius - _distance));
}
