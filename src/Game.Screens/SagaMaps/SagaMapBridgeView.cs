using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Account.SagaMaps;
using Game.Platform.Sound;

namespace Game.Screens.SagaMaps;

/// <summary>The stepping stones between two levels. They shine once the player has reached the second one.</summary>
public sealed partial class SagaMapBridgeView : Renderer
{
    /// <summary>Seconds in which the stones to a new level light up.</summary>
    public const float SecondsToFill = 0.8f;

    private const float HopHeight = 0.35f;

    /// <summary>The number of stones that hop at the same time while they light up.</summary>
    private const float Wave = 1.6f;

    private static readonly Vector4 Dull = new(0.62f, 0.64f, 0.74f, 1);
    private static readonly Vector4 Shining = new(1.3f, 0.88f, 0.2f, 1);

    private Vector3[] _places = [];
    private InstanceData[] _stones = [];
    private Mesh _mesh = null!;
    private Bounds _bounds;
    private Tween _filling;
    private SagaMapLevelStateEnum? _state;

    public override Bounds LocalBounds => _bounds;

    protected override bool KeepsBounds => true;

    /// <param name="places">The stones' positions in the world.</param>
    public void Lay(Model stone, Vector3[] places)
    {
        (_mesh, _places, _stones) = (stone.Mesh, places, new InstanceData[places.Length]);
        SharedMaterials = [stone.Material];
        _bounds = new Bounds(places[0], Vector3.One);
        foreach (var place in places)
            _bounds = _bounds.Encapsulate(new Bounds(place, Vector3.One));

        Fill(0);
        RefreshBounds();
    }

    /// <param name="isNews">Whether the level has just been unlocked, so that the stones light up with an animation.</param>
    public void Show(SagaMapLevelStateEnum state, bool isNews)
    {
        var isOpen = state != SagaMapLevelStateEnum.Locked;
        var wasOpen = _state is { } before && before != SagaMapLevelStateEnum.Locked;
        if (_state != null && isOpen == wasOpen)
            return;

        _state = state;
        if (isOpen && isNews)
            ShowUnlockAnimation();
        else if (isOpen)
            ShowUnlocked();
        else
            ShowLocked();
    }

    public void ShowUnlockAnimation()
    {
        _filling.Kill();
        SoundsManager.Play(SoundType.TrophyTweenParticle, SceneObject);
        _filling = Tween.Value(0, _stones.Length + Wave, SecondsToFill, Fill).For(this);
    }

    public void ShowUnlocked() => Rest(_stones.Length + Wave);

    public void ShowLocked() => Rest(0);

    protected override void Draw(DrawList list) => list.AddInstances(this, _mesh, 0, SharedMaterial!, _stones);

    private void Rest(float filled)
    {
        _filling.Kill();
        Fill(filled);
    }

    private void Fill(float filled)
    {
        for (var i = 0; i < _stones.Length; i++)
        {
            var share = Math.Clamp((filled - i) / Wave, 0, 1);
            var hop = MathF.Sin(share * MathF.PI);
            var matrix = Matrix4x4.CreateScale(1 + 0.25f * hop) * Matrix4x4.CreateRotationY(i * 2.1f) * Matrix4x4.CreateTranslation(_places[i] + new Vector3(0, hop * HopHeight, 0));
            _stones[i] = new InstanceData(matrix, Vector4.Lerp(Dull, Shining, share), 1, receivesShadows: true);
        }
    }
}
