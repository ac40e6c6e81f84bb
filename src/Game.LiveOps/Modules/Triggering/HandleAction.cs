using Protos;

namespace Game.LiveOps.Modules;

/// <summary>What the triggering service wants to happen.</summary>
public sealed class HandleAction(MetagamePush push) : AActionBase(push.Payload, (ActionType)push.Type, push.TraceId, push.ContentId);
