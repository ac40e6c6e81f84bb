using System.Numerics;
using Engine.Ui;
using Game.Screens.Widgets;

namespace Game.Screens.TowerOfFortune;

/// <summary>
/// The tower's hall behind the screen: <c>&lt;TowerLand land="@TowerHall"&gt;</c>. Each <see cref="ToFDoorController"/> inside is placed over its door
/// in the hall, where its animal stands.
/// </summary>
public sealed partial class TowerLand : LandView, IPreviewWorld
{
    /// <summary>The animals' scale, compared with that in a match.</summary>
    [Field] private float _animalSize = 1;

    /// <summary>The animal's position relative to the middle of the threshold, in metres.</summary>
    [Field] private Vector3 _standing;

    /// <summary>Half the width and height of a doorway, in metres.</summary>
    [Field] private Vector2 _opening = new(0.8f, 1.25f);

    private ToFDoorController[] _doors = [];

    public ToFSet Set => field.Exists() ? field : field = Land.GetComponentInChildren<ToFSet>(includeInactive: true)!;

    public IReadOnlyList<ToFDoorController> Doors => _doors.Length > 0 ? _doors : _doors = GetComponentsInChildren<ToFDoorController>(includeInactive: true);

    protected override Vector3 Place => new(-3000, 0, 3000);

    public IPreviewStage GetStage(UiBehaviour preview) => new Threshold(this, preview.GetComponentInParent<ToFDoorController>()!);

    /// <summary>Places the elements over the doors. Call it once the camera stands still.</summary>
    public void Settle() => Arrange();

    protected override void Arrange()
    {
        for (var i = 0; i < Doors.Count; i++)
        {
            var middle = FindDoor(i) + new Vector3(0, _opening.Y, 0);
            var (low, high) = (Find(middle - new Vector3(_opening, 0)), Find(middle + new Vector3(_opening, 0)));
            var element = Doors[i].RectTransform;
            (element.AnchorMin, element.AnchorMax, element.Pivot) = (Vector2.Zero, Vector2.Zero, Vector2.Zero);
            (element.AnchoredPosition, element.SizeDelta) = (low, high - low);
        }
    }

    private Vector3 FindDoor(int door) => Set.Hinges[door].Transform.Parent!.Position;

    /// <summary>The stage for the animal behind a door.</summary>
    private sealed class Threshold(TowerLand land, ToFDoorController door) : IPreviewStage
    {
        private SceneObject? _floor;

        public bool Fits => true;

        public bool HasPicture => false;

        public SceneObject Open()
        {
            if (!_floor.Exists())
            {
                _floor = new SceneObject("Threshold", land.Land);
                (_floor.Transform.Position, _floor.Transform.LocalScale) = (land.FindDoor(door.Index) + land._standing, new Vector3(land._animalSize));
            }

            _floor.SetActive(true);
            return _floor;
        }

        public void Film(float height)
        {
        }

        public void Mark(RectTransform? element, Transform place)
        {
        }

        public void Close()
        {
            if (_floor.Exists())
                _floor.SetActive(false);
        }

        public void Destroy()
        {
            if (_floor.Exists())
                _floor.Destroy();
        }
    }
}
