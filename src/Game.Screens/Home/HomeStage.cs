using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Widgets;

namespace Game.Screens.Home;

/// <summary>The piece of land behind home, on which the animals of the player's team stand: <c>&lt;HomeStage land="@HomeMeadow" items="{Team.Places}"&gt;</c>.</summary>
/// <remarks>Each element inside has a place there, the first one the first, and lies on the screen where that is seen.</remarks>
public sealed partial class HomeStage : LandView, IPreviewWorld
{
    private const float HalfWidth = 0.75f;

    /// <summary>How high an element reaches where nobody stands yet, and above who does.</summary>
    private const float EmptyHeight = 1.4f, Headroom = 1.08f;

    /// <summary>What all but the player's own animal stand on.</summary>
    [Field] private SceneObject? _stand;

    /// <summary>Where the animals stand, the player's own first.</summary>
    [Field] private Vector3[] _standing = [Vector3.Zero];

    /// <summary>How much larger than in a match they are.</summary>
    [Field] private float _animalSize = 1;

    /// <summary>What fills the air while the player's team is about to play the special event.</summary>
    [Field] private SceneObject? _festival;

    private readonly List<HomePlace> _places = [];
    private SceneObject? _lit;

    [Bind] public partial bool IsFestive { get; set; }

    protected override Vector3 Place => new(-3000, 0, 0);

    /// <summary>Gives an element its place; the same one from then on.</summary>
    public IPreviewStage GetStage(UiBehaviour preview)
    {
        var element = preview.RectTransform;
        while (element.Parent is RectTransform above && above != Transform)
            element = above;

        var place = new HomePlace(this, element, _places.Count);
        _places.Add(place);
        return place;
    }

    /// <summary>Lets something be heard as if it came from the animals.</summary>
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

    /// <summary>Where one animal stands, and the element that belongs to it.</summary>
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
                Arrange();
            }

            _floor.SetActive(true);
            return _floor;
        }

        /// <summary>There is one as long as there is the element, whether somebody stands on it or not.</summary>
        public void ShowStand()
        {
            var isThere = element.SceneObject.ActiveInHierarchy;
            if (!_stump.Exists() && isThere && index > 0 && stage._stand.Exists())
            {
                _stump = stage._stand.Instantiate(stage.Land);
                _stump.Transform.LocalPosition = stage._standing[index] with { Y = 0 };
                Arrange();
            }

            if (_stump.Exists() && _stump.ActiveSelf != isThere)
                _stump.SetActive(isThere);
        }

        /// <summary>Puts the element where the place is seen.</summary>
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
