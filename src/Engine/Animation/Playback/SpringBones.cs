using System.Numerics;

namespace Engine.Animation;

/// <summary>Makes bones such as ears and tails swing after the body's movements, on top of the clips.</summary>
public sealed partial class SpringBones : AnimatedComponent
{
    private const float Step = 1f / 60;

    [Field] private string[] _bones = ["EarL", "EarR", "Tail"];

    /// <summary>The strength of the swinging: 0 leaves the bones to their clips, 1 lets them swing freely.</summary>
    [Field] public float Weight { get; set => field = Math.Clamp(value, 0, 1); } = 1;
    [Field] private float _stiffness = 160;
    [Field] private float _damping = 11;

    /// <summary>How far a bone may bend away from its clip, in degrees.</summary>
    [Field] private float _limit = 50;

    private readonly List<Spring> _springs = [];
    private float _owed;

    private protected override AnimationStage Stage => AnimationStage.Springs;

    /// <summary>Finds the bones again and stops their swinging.</summary>
    public void Rebind()
    {
        _springs.Clear();
        foreach (var name in _bones)
        {
            if (Transform.FindDeep(name) is { } top)
                AddChain(top, Vector3.Normalize(top.LocalPosition == Vector3.Zero ? Vector3.UnitY : top.LocalPosition));
        }
    }

    protected override void OnEnable()
    {
        if (_springs.Count == 0 || _springs.Exists(spring => !spring.Bone.Exists() || !spring.Bone.IsChildOf(Transform)))
        {
            Rebind();
            return;
        }

        foreach (var spring in _springs)
            spring.Rest();
    }

    private protected override void Animate(float seconds)
    {
        _owed = MathF.Min(_owed + seconds, Step * 6);
        var steps = (int)(_owed / Step + 0.001f);
        _owed = MathF.Max(_owed - steps * Step, 0);
        foreach (var spring in _springs)
        {
            if (spring.Bone.Exists())
                spring.Swing(steps, Step, this);
        }
    }

    private void AddChain(Transform bone, Vector3 direction)
    {
        var next = bone.ChildCount > 0 ? bone.GetChild(0) : null;
        var tip = next.Exists() && next.LocalPosition != Vector3.Zero ? next.LocalPosition : direction * 0.2f;
        _springs.Add(new Spring(bone, tip));
        if (next.Exists())
            AddChain(next, Vector3.Normalize(tip));
    }

    /// <summary>The free end of one bone: a weight on a spring that pulls it to its animated place.</summary>
    private sealed class Spring(Transform bone, Vector3 tip)
    {
        // A longer way in one step, in world units, is a teleport of the model and must not make the bones swing.
        private const float TeleportDistance = 2;

        private Vector3 _place;
        private Vector3 _speed;
        private Vector3 _lastTarget;
        private bool _isSettled;

        public Transform Bone => bone;

        /// <summary>Stops the swinging of the bone.</summary>
        public void Rest() => _isSettled = false;

        public void Swing(int steps, float seconds, SpringBones settings)
        {
            var target = bone.TransformPoint(tip);
            if (!_isSettled || Vector3.DistanceSquared(target, _lastTarget) > TeleportDistance * TeleportDistance)
                (_place, _speed, _lastTarget, _isSettled) = (target, Vector3.Zero, target, true);

            for (var i = 1; i <= steps; i++)
            {
                var pull = Vector3.Lerp(_lastTarget, target, i / (float)steps) - _place;
                _speed += (pull * settings._stiffness - _speed * settings._damping) * seconds;
                _place += _speed * seconds;
            }

            if (steps > 0)
                _lastTarget = target;

            if (settings.Weight > 0)
                Bend(bone.Position, target, settings);
        }

        private void Bend(Vector3 joint, Vector3 target, SpringBones settings)
        {
            var (from, to) = (Vector3.Normalize(target - joint), Vector3.Normalize(_place - joint));
            var axis = Vector3.Cross(from, to);
            var angle = MathF.Atan2(axis.Length(), Vector3.Dot(from, to));
            if (!(angle > 1e-4f) || !(axis.LengthSquared() > 1e-12f))
                return;

            angle = MathF.Min(angle, settings._limit * (MathF.PI / 180)) * settings.Weight;
            bone.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), angle) * bone.Rotation);
        }
    }
}
