using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>
/// The land behind the home screen, on which the animals of the player's team
/// stand: <c>&lt;HomeStage land="@HomeMeadow" items="{Team.Places}"&gt;</c>.
/// </summary>
/// <remarks>Each child element belongs to a place on the land, in the same order, and is moved to the place's position on the screen.</remarks>
public sealed partial class HomeStage : LandView, IPreviewWorld
{
    private const float HalfWidth = 0.75f;

    /// <summary>Height of an element without an animal in metres, and the factor that leaves space above an animal.</summary>
    private const float EmptyHeight = 1.4f, Headroom = 1.08f;

    /// <summary>A stand for every animal except the player's own.</summary>
    [Field] private SceneObject? _stand;

    /// <summary>Positions of the animals, the player's own first.</summary>
    [Field] private Vector3[] _standing = [Vector3.Zero];

    /// <summary>Scale of the animals, compared with a match.</summary>
    [Field] private float _animalSize = 1;

    /// <summary>An effect that is shown while the player's team has selected the special event.</summary>
    [Field] private SceneObject? _festival;

    private readonly List<HomePlace> _places = [];
    private SceneObject? _lit;

    [Bind] public partial bool IsFestive { get; set; }

    protected override Vector3 Place => new(-3000, 0, 0);

    /// <summary>Gives an element the next place.</summary>
    public IPreviewStage GetStage(UiBehaviour preview)
    {
        var element = preview.RectTransform;
        while (element.Parent is RectTransform above && above != Transform)
            element = above;

        var place = new HomePlace(this, element, _places.Count);
        _places.Add(place);
        place.Arrange();
        return place;
    }

    /// <summary>Plays a sound at the position of the animals.</summary>
    public void Play(SoundEvent sound) => sound.Play(Land);

    partial void OnIsFestiveChanged()
    {
        if (IsFestive && !_lit.Exists() && _festival.Exists())
            _lit = _festival.Instantiate(Land);

        if (_lit.Exists())
            _lit.SetActive(IsFestive);
    }

    protected override void LateUpdate()
    {
        foreach (var place in _places)
            place.ShowStand();

        base.LateUpdate();
    }

    protected override void Arrange()
    {
        foreach (var place in _places)
            place.Arrange();
    }

    /// <summary>The place of an animal, and the element that belongs to it.</summary>
    private sealed class HomePlace(HomeStage stage, RectTransform element, int index) : IPreviewStage
    {
        private SceneObject? _floor;
        private SceneObject? _stump;
        private float _height = EmptyHeight;

        public bool Fits => true;

        public bool HasPicture => false;

        public SceneObject Open()
        {
            if (!_floor.Exists())
            {
                _floor = new SceneObject("Place", stage.Land);
                (_floor.Transform.LocalPosition, _floor.Transform.LocalScale) = (stage._standing[index], new Vector3(stage._animalSize));
            }

            _floor.SetActive(true);
            return _floor;
        }

        /// <summary>Shows the stand while the element is active, with or without an animal.</summary>
        public void ShowStand()
        {
            var isThere = element.SceneObject.ActiveInHierarchy;
            if (!_stump.Exists() && isThere && index > 0 && stage._stand.Exists())
            {
                _stump = stage._stand.Instantiate(stage.Land);
                _stump.Transform.LocalPosition = stage._standing[index] with { Y = 0 };
            }

            if (_stump.Exists() && _stump.ActiveSelf != isThere)
                _stump.SetActive(isThere);
        }

        /// <summary>Moves the element to the place's position on the screen.</summary>
        public void Arrange()
        {
            var place = stage.Land.Transform.Position + stage._standing[index];
            var (feet, side, head) = (stage.Find(place), stage.Find(place + new Vector3(HalfWidth * stage._animalSize, 0, 0)), stage.Find(place + new Vector3(0, _height * stage._animalSize, 0)));
            (element.AnchorMin, element.AnchorMax, element.Pivot) = (Vector2.Zero, Vector2.Zero, new Vector2(0.5f, 0));
            (element.AnchoredPosition, element.SizeDelta) = (feet, new Vector2((side.X - feet.X) * 2, head.Y - feet.Y));
        }

        public void Film(float height)
        {
            _height = height * Headroom;
            Arrange();
        }

        public void Mark(RectTransform? part, Transform place)
        {
            if (!part.Exists())
                return;

            (part.AnchorMin, part.AnchorMax) = (Vector2.Zero, Vector2.Zero);
            part.AnchoredPosition = stage.Find(place.Position) - element.AnchoredPosition + new Vector2(element.SizeDelta.X / 2, 0);
        }

        public void Close()
        {
            _height = EmptyHeight;
            if (_floor.Exists())
                _floor.SetActive(false);
        }

        public void Destroy()
        {
            if (_floor.Exists())
                _floor.Destroy();
            if (_stump.Exists())
                _stump.Destroy();
        }
    }
}
