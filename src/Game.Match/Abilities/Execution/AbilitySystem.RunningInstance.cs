using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

public sealed partial class AbilitySystem
{
    /// <summary>One run of a graph.</summary>
    public sealed class RunningInstance(AbilitySystem abilitySystem, AbilityGraphItem original) : IAbilityInstance
    {
        private const int NoProjectile = -1;

        private readonly AbilityHoldings _holdings = new();
        private readonly IContentRecord[] _unused = original.FindParts();
        private IContentRecord[]? _parts;
        private bool _shouldCancel;
        private bool _wasCancelledByInput;

        public AbilitySystem AbilitySystemObject => abilitySystem;

        /// <summary>The run's own copy of the graph.</summary>
        public AbilityGraphItem AbilityGraph { get; } = original.Copy();

        /// <summary>The original steps from which the run's own were copied.</summary>
        internal List<AbilityNodeBase> Origin { get; } = original.Abilities;

        public AbilityInput? GameInput { get; internal set; }

        /// <summary>The data of the skill. The run may change it.</summary>
        public NetworkData? Data { get; internal set; }

        public IReadOnlyDictionary<string, float>? Attributes { get; internal set; }

        public IReadOnlyDictionary<string, object>? TriggerData { get; internal set; }

        /// <summary>The tick from which the run counts. For a run started by input, the tick of the input.</summary>
        public int StartTick { get; internal set; }

        public int Tick => AbilitySystem.Tick;

        public int ProjectileId => Data != null ? Data.Get<int>(NetworkDataType.ProjectileId) : NoProjectile;

        /// <summary>True if the server refused the input that started the run.</summary>
        internal bool IsTakenBack { get; set; }

        internal DoubleQueue<AbilityNodeBase> CurrentNode { get; } = new();

        public bool ShouldCancel() => AbilityGraph.IsCancelable && _shouldCancel;

        public bool WasCancelledByInput() => ShouldCancel() && _wasCancelledByInput;

        public void CancelAbility() => _shouldCancel = true;

        public void CancelAbilityByInput() => _shouldCancel = _wasCancelledByInput = true;

        public void StopCancelAbility() => _shouldCancel = _wasCancelledByInput = false;

        public bool TryGetData<T>(NetworkDataType dataType, out T value)
        {
            value = default!;
            return Data != null && Data.TryGet(dataType, out value);
        }

        public T? GetData<T>(NetworkDataType dataType) => Data != null ? Data.Get<T>(dataType) : default;

        public T? GetData<T>(int nodeId) => AbilityGraph.GetData<T>(nodeId);

        public T? GetData<T>(InputDataPort<T> port) => port.GetData(AbilityGraph);

        public T? GetDataByReference<T>(int reference) => AbilityGraph.GetDataByReference<T>(reference);

        public void SetData<T>(OutputDataPort<T> port, T? value) => port.SetData(AbilityGraph, value);

        public float GetAttributeData(string key) => Attributes != null && Attributes.TryGetValue(key, out var value) ? value : 0;

        public IReadOnlyDictionary<string, float>? GetAllAttributesData() => Attributes;

        public void SetNetworkData<T>(T value, NetworkDataType dataType) => Data?.Set(value, dataType);

        public SoundEvent GetSound(int soundId) => AbilityGraph.SoundDB!.AbilitySounds[soundId];

        public int GetGraphId() => AbilityGraph.Id;

        /// <remarks>
        /// Server and clients may start a run in different ticks, but they know the same input. The id therefore derives from the input.
        /// </remarks>
        public int GetStepId(AbilityNodeBase step)
        {
            var tick = GameInput is { IsShot: true } shot ? shot.Tick : StartTick;
            return tick << 10 | ((int?)GameInput?.SlotType ?? 0) << 6 | (AbilityGraph.Abilities.IndexOf(step) & 63);
        }

        public object? GetTriggerData(string key) => TriggerData?.GetValueOrDefault(key);

        public IReadOnlyDictionary<string, object>? GetAllTriggerData() => TriggerData;

        public bool TryGetPersistentData(string key, out object? value) => abilitySystem.TryGetPersistentData(AbilityGraph.Id, key, out value);

        public bool TryGetPersistentData(int graphId, string key, out object? value) => abilitySystem.TryGetPersistentData(graphId, key, out value);

        public bool TryRemovePersistentData(string key) => abilitySystem.TryRemovePersistentData(AbilityGraph.Id, key);

        public void WritePersistentData(string key, object? value) => abilitySystem.WritePersistentData(AbilityGraph.Id, key, value);

        public void WritePersistentDataBool(string keyString, bool value) => abilitySystem.WritePersistentDataBool(AbilityGraph.Id, keyString, value);

        public bool ShouldNotifyCancelOnServer() => AbilityGraph.NotifyCancelViaServer;

        void IAbilityInstance.Hold(IHoldingStep step, bool isTaken) => _holdings.Note(step, isTaken);

        /// <summary>Restores the changes that the run has made to the player.</summary>
        internal void GiveBack() => _holdings.GiveBack(abilitySystem, this);

        /// <summary>Resets the run, so that it can be reused for the next one of the same graph.</summary>
        internal void StartOver()
        {
            _parts ??= AbilityGraph.FindParts();
            for (var i = 0; i < _parts.Length; i++)
                _parts[i].StartOver(_unused[i]);

            _holdings.Forget();
            (GameInput, Data, Attributes, TriggerData) = (null, null, null, null);
            IsTakenBack = false;
            StopCancelAbility();
        }

        /// <summary>Passes new input to the running graph.</summary>
        internal void Steer(AbilityInput? input, NetworkData? data, IReadOnlyDictionary<string, float>? attributes)
        {
            GameInput = input;
            Data = data;
            Attributes = attributes;
            InitializeDataNodes();
            abilitySystem.GoToNext(abilitySystem, this, AbilityGraph.InputOverwriteNodes.Connections);
        }

        /// <summary>Updates the data nodes, at the start and on each new input.</summary>
        internal void InitializeDataNodes()
        {
            foreach (var node in AbilityGraph.DataNodes)
                node.Initialize(this);
        }
    }
}
